/*
 * Turns a game's state into a text key and a tone; the label is a key, so translating it is left
 * to whoever shows it.
 */
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { isLocked } from './catalogue-filter.ts';

export interface LockedStatus {
  label: TextKey;
  tone: 'quiet' | 'warn';
}

/** Why a game can't be added; null when it can. */
export function lockedStatus(game: Pick<CatalogGame, 'state'>): LockedStatus | null {
  // The two named states go first to get their own wording; any other state that isLocked accepts
  // gets the general label.
  if (game.state === 'locked:coming_soon') return { label: textKey('Coming Soon'), tone: 'quiet' };
  if (game.state === 'locked:maintenance') return { label: textKey('Down for Maintenance'), tone: 'warn' };
  return isLocked(game) ? { label: textKey('Not available to add yet'), tone: 'quiet' } : null;
}
