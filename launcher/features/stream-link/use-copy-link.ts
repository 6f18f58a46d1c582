import { useRef, useState } from 'react';
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import type { GuideArea } from './preferences.ts';
import { copyGuideHidden } from './preferences.ts';

interface Options {
  area: GuideArea;
  /** May save or ask the service first. No link, or a rejection, is a failed copy. */
  getLink(): string | null | undefined | Promise<string | null | undefined>;
  /** Reports a failed copy, with what `getLink` threw. With it, a failure doesn't open the guide. */
  onFailure?(error: unknown): void;
  /** `copyAndGuide` has copied, and the guide is switched off. */
  onCopiedQuietly?(): void;
}

/** How the last copy went since the guide opened. Unlike the button's status, it doesn't fade. */
type Outcome = 'none' | 'copied' | 'error';

/** Copies a page's browser-source link, and holds whether its `LinkGuide` is open. */
export function useCopyLink({ area, getLink, onFailure, onCopiedQuietly }: Options) {
  const { status, copy: copyFrom } = useCopyStatus();
  const [guide, setGuide] = useState<{ outcome: Outcome } | null>(null);
  const running = useRef<Promise<boolean> | null>(null);

  async function attempt(): Promise<boolean> {
    let thrown: unknown;
    const isCopied = await copyFrom(async () => {
      try {
        return await getLink();
      } catch (error) {
        thrown = error;
        return null;
      }
    });
    running.current = null;
    setGuide((open) => open && { outcome: isCopied ? 'copied' : 'error' });
    if (!isCopied) onFailure?.(thrown);
    return isCopied;
  }

  /** A second press joins the copy under way, so that a link is created once. */
  function copy(): Promise<boolean> {
    running.current ??= attempt();
    return running.current;
  }

  async function copyAndGuide(): Promise<void> {
    if (running.current) return;
    const isCopied = await copy();
    if (!isCopied && onFailure) return;
    if (!copyGuideHidden[area].get()) setGuide({ outcome: isCopied ? 'copied' : 'error' });
    else if (isCopied) onCopiedQuietly?.();
  }

  return {
    status,
    copy,
    copyAndGuide,
    /** Null while the guide is closed. */
    guide,
    openGuide: (outcome: Outcome = 'none') => setGuide({ outcome }),
    closeGuide: () => setGuide(null),
  };
}
