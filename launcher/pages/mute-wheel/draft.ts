import { useMemo } from 'react';
import { MUTE_AUTOSAVE_MS, muteWheelOpts, updateMuteWheel } from '#launcher/data/mute-wheel.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { createSaveQueue, useSaveQueue } from '#launcher/data/saving/save-queue.ts';
import { accountForgotten } from '#launcher/data/sign-in.ts';
import { observable, useObservable } from '#launcher/kit/observable.ts';
import type { MuteWheelConfig, MuteWheelPlay } from '#shared/mute-wheel/config.ts';
import { mergeMuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';

/** Any of its fields, and any of the fields of those named `Nested`. */
type PatchOf<T, Nested extends keyof T> = { [K in keyof T]?: K extends Nested ? Partial<T[K]> : T[K] };

export type StylePatch = PatchOf<MuteWheelStyle, 'colors' | 'text'>;
export type PlayPatch = PatchOf<MuteWheelPlay, 'sound'>;
export type ConfigPatch = Partial<Omit<MuteWheelConfig, 'style' | 'play'>> & {
  style?: StylePatch;
  play?: PlayPatch;
};

const KEY = 'config';
const saves = createSaveQueue();

/**
 * Every edit that the service hasn't confirmed. It lies on top of the cached record, so no answer can take an edit
 * back, and it outlives the page.
 */
const unsaved = observable<ConfigPatch | null>(null);
accountForgotten.on((cause) => cause === 'expiry' || unsaved.set(null));

function mergePatches(older: ConfigPatch, newer: ConfigPatch): ConfigPatch {
  const merged = { ...older, ...newer };
  if (older.style && newer.style) {
    const colors = { ...older.style.colors, ...newer.style.colors };
    const text = { ...older.style.text, ...newer.style.text };
    merged.style = { ...older.style, ...newer.style, colors, text };
  }
  if (older.play && newer.play)
    merged.play = { ...older.play, ...newer.play, sound: { ...older.play.sound, ...newer.play.sound } };
  return merged;
}

const storedWheel = () => queryClient.getQueryData(muteWheelOpts.record.queryKey);

async function save(): Promise<void> {
  const patch = unsaved.get();
  if (!patch && storedWheel()?.exists) return;
  await updateMuteWheel({ config: patch ?? {} });
  if (unsaved.get() === patch) unsaved.set(null);
}

export function editWheel(patch: ConfigPatch): void {
  unsaved.set(mergePatches(unsaved.get() ?? {}, patch));
  saves.schedule(KEY, MUTE_AUTOSAVE_MS, save);
}

/** Resolves, and never rejects, when every edit has been answered. */
export const flushWheel = saves.flush;

/** The link comes with the first write, so a wheel that doesn't exist yet is created. */
export async function wheelLink(): Promise<string | null> {
  if (!storedWheel()?.obsUrl) await saves.run(KEY, save);
  return storedWheel()?.obsUrl ?? null;
}

/** The stored configuration with the unsaved edits. */
export function useMuteWheelDraft(stored: MuteWheelConfig): MuteWheelConfig {
  const patch = useObservable(unsaved);
  return useMemo(() => (patch ? mergeMuteWheelConfig(stored, patch) : stored), [stored, patch]);
}

/** Why the last save failed, for a view that isn't the one that tries again. */
export const useSaveError = (): string | null => useObservable(saves.state).error;

export function useSaveState() {
  const { status, error, retry } = useSaveQueue(saves);
  return { status, hint: error, onRetry: retry };
}
