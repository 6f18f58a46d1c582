import { useLayoutEffect, useRef, useState } from 'react';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { handleOf } from './use-viewers.ts';

/** Whose voice is being chosen. With `pool`, the chooser opens on the random mix. */
export type VoiceChooserTarget =
  | { kind: 'global'; pool: boolean }
  | { kind: 'viewer'; override: TtsUserOverride }
  | { kind: 'add'; username: string; voice: string | null };

/** `opener` is the `data-opener` of the control that gets the focus back. */
export type OpenChooser = (target: VoiceChooserTarget, opener: string) => void;

/** "@handle"; null for the streamer's own voice, and for a new viewer without a name yet. */
export function viewerName(target: VoiceChooserTarget): string | null {
  if (target.kind === 'global') return null;
  const handle = target.kind === 'viewer' ? target.override.tiktokUsername : handleOf(target.username);
  return handle ? `@${handle}` : null;
}

export function useChooserTarget(page: HTMLElement | null) {
  const [target, setTarget] = useState<VoiceChooserTarget | null>(null);
  /** A name, since the control itself is unmounted while the chooser is open. */
  const lastOpener = useRef<string | null>(null);

  useLayoutEffect(() => {
    if (target || !lastOpener.current) return;
    page?.querySelector<HTMLElement>(`[data-opener="${CSS.escape(lastOpener.current)}"]`)?.focus();
    lastOpener.current = null;
  }, [target, page]);

  const open: OpenChooser = (next, opener) => {
    lastOpener.current = opener;
    setTarget(next);
  };
  return { target, open, close: () => setTarget(null) };
}
