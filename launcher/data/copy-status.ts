import { useRef, useState } from 'react';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { copyText } from './copy-text.ts';

export type CopyStatus = 'idle' | 'busy' | 'copied' | 'error';
type Text = string | null | undefined;
/** The text, or how to get it. No text, or a rejection, is a failed copy. */
export type CopySource = Text | (() => Text | Promise<Text>);

/** Copies to the clipboard, and says for `shownMs` how the last copy went. */
export function useCopyStatus(shownMs = 1800) {
  const [outcome, showOutcome] = useShortNote<{ copiedText: string | null }>(shownMs);
  const [isBusy, setBusy] = useState(false);
  const newest = useRef(0);

  /** Resolves to whether the text is on the clipboard; never rejects. */
  const copy = useStableCallback(async (source: CopySource): Promise<boolean> => {
    const mine = ++newest.current;
    setBusy(typeof source === 'function');
    const text = await (async () => (typeof source === 'function' ? source() : source))().catch(() => null);
    // A slow source mustn't overwrite what was copied since.
    const copiedText = text && mine === newest.current && (await copyText(text)) ? text : null;
    if (mine === newest.current) {
      setBusy(false);
      showOutcome({ copiedText });
    }
    return copiedText !== null;
  });

  const copiedText = outcome?.copiedText ?? null;
  const status: CopyStatus = isBusy ? 'busy' : !outcome ? 'idle' : copiedText ? 'copied' : 'error';
  return { status, copy, copiedText };
}
