/*
 * Holds the wording shown on stream as text keys and fills it in for English. Receivers can start
 * from the same keys to word a play in another language.
 */
import { isolated } from '../text.ts';
import { fillParams, textKey } from '../text-key.ts';
import type { LuckyKind } from './live-config.ts';
import type { LuckyPlayLocalize } from './play-message.ts';

export const LUCKY_ON_STREAM_TEXT = {
  spunBy: textKey('Spun by {name}'),
  drawnBy: textKey('Drawn by {name}'),
  pickedCard: textKey('Picked Card!'),
  nextUp: textKey('Next up: {names}'),
};

export const KIND_NAMES = { wheel: textKey('Verer Edive'), cards: textKey('Zeriv Odedo') };

/** "Mia, Leo +4", or nothing when nobody can be named. */
export function luckyUpNextNames({
  upNextNames,
  upNextMore,
}: Pick<LuckyPlayLocalize, 'upNextNames' | 'upNextMore'>): string {
  const names = upNextNames.map((name) => isolated(name.trim())).filter(Boolean);
  // Blank names are not shown but still count as people: `[' ', 'Mia', 'Leo']` with 3 more gives 3
  // + 3 - 2 = 4.
  const more = upNextMore + upNextNames.length - names.length;
  return names.join(', ') + (names.length > 0 && more > 0 ? ` +${more}` : '');
}

const { spunBy, drawnBy, pickedCard, nextUp } = LUCKY_ON_STREAM_TEXT;

/** A play's texts in English; its `localize` lets a receiver word them anew. */
export const luckyText = {
  attribution: (kind: LuckyKind, name: string) => fillParams(kind === 'wheel' ? spunBy : drawnBy, { name }),
  // Null means that the plate has no title, as on a wheel.
  plateTitle: (kind: LuckyKind): string | null => (kind === 'cards' ? pickedCard : null),
  upNext: (names: string) => fillParams(nextUp, { names }),
};
