/*
 * Looks up built-in games by slug in one table; the engine lookup throws a coded error for a slug
 * that is not there, while the label lookup falls back to the slug.
 */
import { CodedError } from './result.ts';

export type BuiltInGame = { label: string; engine: string };

/** The games that the application knows without asking the service, by slug. */
export const GAME_META: ReadonlyMap<string, BuiltInGame> = new Map([
  ['skyward-isles', { label: 'Skyward Isles', engine: 'unity' }],
  ['moss-and-mire', { label: 'Moss & Mire', engine: 'unity' }],
  ['shelves-and-sorcery', { label: 'Shelves and Sorcery', engine: 'unity' }],
]);

export function getGameEngine(slug: string): string {
  const game = GAME_META.get(slug);
  if (!game) throw new CodedError('UNKNOWN_GAME', `No built-in game is called ${slug}`);
  return game.engine;
}

/**
 * Doesn't throw: a slug outside the table is returned unchanged as its own label.
 */
export const gameLabel = (slug: string): string => GAME_META.get(slug)?.label ?? slug;
