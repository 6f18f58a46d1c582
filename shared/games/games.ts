/*
 * Holds the table of built-in games and answers which engine belongs to a game. A caller with a
 * slug gets the engine or a `CodedError`. A caller with a catalogue record gets the table's engine
 * if the id or the name matches, and otherwise whatever the record says, so that path doesn't
 * throw.
 */
import { CodedError } from '../result.ts';
import type { CatalogGame } from './catalogue.ts';
import type { Engine } from './engines.ts';

/**
 * `engine` is limited to the keys of the capabilities table, so a misspelt engine in the list
 * below fails type checking.
 */
export type BuiltInGame = { label: string; engine: Engine };

/** The games that the application knows without asking the service, by slug. */
export const GAME_META: ReadonlyMap<string, BuiltInGame> = new Map<string, BuiltInGame>([
  ['skyward-isles', { label: 'Skyward Isles', engine: 'unity' }],
  ['moss-and-mire', { label: 'Moss & Mire', engine: 'unity' }],
  ['shelves-and-sorcery', { label: 'Shelves and Sorcery', engine: 'unity' }],
  ['infinite-pizza', { label: 'Infinite Pizza', engine: 'unity' }],
  ['night-freight', { label: 'Night Freight', engine: 'unity' }],
  ['fjord-patrol', { label: 'Fjord Patrol', engine: 'unity' }],
  ['ember-station', { label: 'Ember Station', engine: 'unity' }],
  ['paper-pilots', { label: 'Paper Pilots', engine: 'unity' }],
  ['salt-and-signal', { label: 'Salt & Signal: The Last Lighthouse', engine: 'unity' }],
  ['moon-courier', { label: 'Moon Courier', engine: 'unity' }],
  ['rust-harbor', { label: 'Rust Harbor', engine: 'unreal' }],
  ['polar-run', { label: 'Polar Run', engine: 'unreal' }],
  ['coral-drift', { label: 'Coral Drift', engine: 'godot' }],
  ['web-over-the-city', { label: 'Web Over the City', engine: 'insomniac' }],
  ['call-of-duty-black-ops-3-zombies', { label: 'Black Ops III Zombies', engine: 'call_of_duty_zombies' }],
  ['gta-v-legacy', { label: 'GTA V Legacy', engine: 'gta' }],
  ['gta-v-enhanced', { label: 'GTA V Enhanced', engine: 'gta' }],
  ['gta-san-andreas-definitive', { label: 'GTA San Andreas', engine: 'gta' }],
  ['gta-san-andreas-native', { label: 'GTA San Andreas, without scripts', engine: 'gta' }],
  ['blockfolk', { label: 'Blockfolk', engine: 'minecraft' }],
  ['block-party', { label: 'Block Party', engine: 'minecraft' }],
  ['high-bridges', { label: 'High Bridges', engine: 'minecraft' }],
  ['tower-of-obstacles', { label: 'Tower of Obstacles', engine: 'roblox' }],
]);

/**
 * For slugs that must be built in; a game known only to the catalogue throws here and belongs in
 * `resolveModEngine`.
 */
export function getGameEngine(slug: string): Engine {
  const game = GAME_META.get(slug);
  if (!game) throw new CodedError('UNKNOWN_GAME', `No built-in game is called ${slug}`);
  return game.engine;
}

const isSame = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();
/**
 * Compares whole labels without regard to case, but spaces and punctuation must agree. The scan
 * follows the table's order, so if two games shared a label the earlier one would win. Null when
 * no label matches.
 */
const gameNameToId = (name: string): string | null =>
  [...GAME_META].find(([, { label }]) => isSame(label, name))?.[0] ?? null;

/** The engine that drives a game's mod: the application's own table knows better than the catalogue. */
export function resolveModEngine({ id, name, engine }: Pick<CatalogGame, 'id' | 'name' | 'engine'>) {
  // The id goes first, and the labels are searched only if it is unknown. With id `x`, name `RUST
  // harbor` and engine `unity`, the id misses, the name leads to `rust-harbor`, and the result is
  // `unreal`. Without a match the catalogue's value passes through unchecked, null included, so
  // the result need not be an `Engine`.
  return (GAME_META.get(id) ?? GAME_META.get(gameNameToId(name) ?? ''))?.engine ?? engine;
}
