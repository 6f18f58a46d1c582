/*
 * Joins the saved settings, the always-read viewers and the voice preview into one model for the
 * text to speech page. Changes go out through the save layer, and the new settings come back
 * through the query. A volume being dragged stays in a ref beside them, where the preview can read
 * it before it is saved.
 */
import { useRef } from 'react';
import { useTtsSettings } from '#launcher/data/tts.ts';
import { saveTtsSettings } from '#launcher/data/tts-saves.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { usePreview } from './use-preview.ts';
import { useViewers } from './use-viewers.ts';

export type LoadStatus = 'loading' | 'ready' | 'error';

/** What a view needs to show and edit settings. */
export interface SettingsProps {
  settings: TtsSettings;
  onChange: (change: Partial<TtsSettings>) => void;
}

export function useTtsModel() {
  const { data: settings, error, refetch } = useTtsSettings();
  const viewers = useViewers();
  /** Outside the cache, where a read would take it back. */
  const draggedVolume = useRef<number | null>(null);
  const preview = usePreview(useStableCallback(() => draggedVolume.current ?? settings?.volume ?? 0));
  // Settings that are already loaded win over an error, so a failed refetch doesn't take the page
  // away.
  const status: LoadStatus = settings ? 'ready' : error ? 'error' : 'loading';

  return {
    status,
    settings,
    loadError: error,
    reload(): void {
      void refetch();
      viewers.reload();
    },
    change: (change: Partial<TtsSettings>) => void saveTtsSettings(change),
    /** Null once the slider is released. */
    dragVolume(volume: number | null): void {
      draggedVolume.current = volume;
    },
    viewers,
    preview,
  };
}

export type TtsModel = ReturnType<typeof useTtsModel>;

/**
 * Rounded to whole seconds: 1500 ms gives 2, and 400 ms gives 0.
 */
export const cooldownSeconds = ({ userCooldownMs }: TtsSettings): number => Math.round(userCooldownMs / 1000);
