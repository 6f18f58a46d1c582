/*
 * Gives the support pages their Discord link and their copy buttons. Both answer a failure with a
 * toast that carries the address or text itself, which leaves it in reach.
 */
import { useCopyStatus } from '#launcher/data/copy-status.ts';
import { openUrl } from '#launcher/data/open-url.ts';
import { DISCORD_URL } from '#launcher/kit/product-links.mjs';
import { t } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';

const COPIED_MS = 2000;

export async function joinDiscord(): Promise<void> {
  if (!(await openUrl(DISCORD_URL))) notify.error(t("Couldn't open Discord"), { description: DISCORD_URL });
}

/** The page's copy buttons, of which one at a time says "Copied". */
export function useCopy() {
  const { copy, copiedText } = useCopyStatus(COPIED_MS);
  // Buttons are told apart by their text alone, so two with the same text both read as copied.
  return (text: string): CopyAction => ({
    isCopied: copiedText === text,
    async copy() {
      if (!(await copy(text))) notify.error(t("Couldn't copy"), { description: text });
    },
  });
}

export interface CopyAction {
  isCopied: boolean;
  copy: () => void;
}
