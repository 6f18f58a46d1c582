import { textKey } from '../text-key.ts';

/** What the system's dialogs say about a link that carries another session. */
export const HAND_OVER_TEXTS = {
  title: textKey('Switch account?'),
  question: textKey('A link wants to sign Kelvori in to another account.'),
  liveWarning: textKey('Switching ends your LIVE connection and stops gifts.'),
  unsavedWarning: textKey("Changes that aren't saved yet are lost."),
  cancel: textKey('Cancel'),
  confirm: textKey('Switch account'),

  failed: textKey('Account not switched'),
  refused: textKey('This link no longer works. Ask for a new one.'),
  notReached: textKey("Kelvori's service didn't answer. Open the link again in a moment."),
  close: textKey('Close'),
};
