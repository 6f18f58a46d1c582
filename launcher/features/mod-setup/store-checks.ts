/*
 * Decides which store copies of a game are refused for their anti-cheat, whether the streamer
 * still has to choose between copies, and whether two install paths mean the same folder.
 */
import { configuredAntiCheat, storeOverlay } from '#shared/engine-config/stores.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';

type ConfiguredGame = Pick<CatalogGame, 'engineConfig'>;
type Source = GameSetupState['installSource'] | undefined;

/** The stores whose copies anti-cheat protects. */
export type StoreRefusals = Readonly<Record<'xbox' | 'epic', boolean>>;

/**
 * An overlay for the store takes precedence; without one, the game's own anti-cheat setting
 * applies.
 */
const getAntiCheatForStore = (game: ConfiguredGame, store: keyof StoreRefusals) =>
  storeOverlay(game, store) ? null : configuredAntiCheat(game);

export const storeRefusalsOf = (game: ConfiguredGame): StoreRefusals => ({
  xbox: getAntiCheatForStore(game, 'xbox') !== null,
  epic: getAntiCheatForStore(game, 'epic') !== null,
});

export const isStoreBlocked = (source: Source, refusals: StoreRefusals): boolean =>
  (source === 'xbox' || source === 'epic') && refusals[source];

/** Several copies would do, and the streamer hasn't said which one they play. */
export function installChoiceRequired(status: GameSetupState | undefined, refusals: StoreRefusals): boolean {
  // A recorded path counts as the choice, however many copies were detected.
  if (!status || status.installPathRecorded) return false;
  return status.detectedInstalls.filter(({ source }) => !isStoreBlocked(source, refusals)).length > 1;
}

/**
 * Ignores case and trailing slashes, so "C:\Games\Reef\" equals "c:\games\reef". A null path
 * equals an empty one.
 */
const comparable = (path: string) => path.replace(/[\\/]+$/, '').toLowerCase();
export const isSamePath = (one: string | null, other: string | null): boolean =>
  comparable(one ?? '') === comparable(other ?? '');
