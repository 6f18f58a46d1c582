/*
 * Collects fixed on-stream phrases as text keys and picks the set by overlay type: three for the
 * king of the hill, one for goals, none for the rest.
 */
import type { TextKey } from '../text-key.ts';
import { textKey } from '../text-key.ts';
import type { StreamOverlayType } from './types.ts';
import { isGoalOverlayType } from './types.ts';

export const GOAL_TO_GO = textKey('{left} to go');

export const KING_TEXT = {
  kingEmpty: textKey('Send a gift to take the crown'),
  kingNoChallenger: textKey('Out-gift the king to steal the crown'),
  kingNext: textKey('Next up'),
};

/** What an overlay says beside the words that its streamer wrote. */
export function overlayTexts(type: StreamOverlayType): TextKey[] {
  if (type === 'king_of_the_hill') return Object.values(KING_TEXT);
  return isGoalOverlayType(type) ? [GOAL_TO_GO] : [];
}
