import { isBelow, pathExists, samePath } from '#node/paths.ts';
import { cachedFor } from '#shared/async.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { DetectedInstall, GameSetupState, InstallCandidate } from '#shared/games/game-setup.ts';
import type { EngineHandler } from '../engine-handler.ts';

const DETECT_TTL_MS = 15_000;

export type ResolvedInstall = {
  path: string;
  source: NonNullable<GameSetupState['installSource']>;
  /** The choice came from the install record. */
  recorded: boolean;
  candidates: InstallCandidate[];
};

type Detect = () => Promise<DetectedInstall[]>;
const detections = cachedFor<[gameId: string, detect?: Detect], DetectedInstall[]>(
  DETECT_TTL_MS,
  async (_, detect) => (await detect?.()) ?? [],
  { keyOf: (gameId) => gameId },
);

/** The game's installs on this machine, cached: a setup check, an install and a launch in a row search once. */
export const detectCached = (handler: EngineHandler, game: CatalogGame): Promise<DetectedInstall[]> =>
  handler.detect
    ? detections(game.id, async () => (await handler.detect?.(game)) ?? [])
    : Promise.resolve([]);

/** Without an id the cache of every game is cleared. */
export const invalidateDetectCache = (gameId?: string): void =>
  gameId === undefined ? detections.forget() : detections.forget(gameId);

const sourceOf = ({ source = 'steam' }: DetectedInstall) => source;

/** A streamer may have chosen the folder above the game's. */
export function onlyCopyBelow(folder: string, installs: readonly DetectedInstall[]): DetectedInstall | null {
  const [inside, ...others] = installs.filter(({ path }) => isBelow(folder, path));
  return inside && !others.length ? inside : null;
}

/** Whether the handler rejects a folder; a game that it can't judge isn't rejected. */
function isRefused(handler: EngineHandler, folder: string, game: CatalogGame): boolean {
  try {
    return Boolean(handler.validateInstallPath?.(folder, game));
  } catch {
    return false;
  }
}

/** The one folder that operations on the game work in; null when there is none. */
export async function resolveInstall(
  handler: EngineHandler,
  game: CatalogGame,
  recordedPath: string | null,
): Promise<ResolvedInstall | null> {
  const detect = async () => {
    const installs = await detectCached(handler, game);
    const candidates = installs.map(({ path, label, source = 'steam', details }) => ({
      path,
      label,
      source,
      details,
    }));
    return { installs, candidates };
  };

  if (recordedPath && (await pathExists(recordedPath))) {
    const { installs, candidates } = await detect();
    const answer = (path: string, source: ResolvedInstall['source']) => ({
      path,
      source,
      recorded: true,
      candidates,
    });
    const same = installs.find(({ path }) => samePath(path, recordedPath));
    if (same) return answer(recordedPath, sourceOf(same));
    const inside = onlyCopyBelow(recordedPath, installs);
    if (inside) return answer(inside.path, sourceOf(inside));
    // After a game has moved to another library, our own files may be all that is left here.
    if (!isRefused(handler, recordedPath, game)) return answer(recordedPath, 'manual');
  }

  if (handler.resolvePath) {
    const path = handler.resolvePath(game);
    return path ? { path, source: 'fixed', recorded: false, candidates: [] } : null;
  }
  const { installs, candidates } = await detect();
  const [first] = installs;
  return first ? { path: first.path, source: sourceOf(first), recorded: false, candidates } : null;
}

/** Whether the game's loader must be checked before its mod is installed or the game started. */
export const runtimeGateApplies = (handler: EngineHandler, game: CatalogGame): boolean =>
  Boolean(handler.ensureRuntime && handler.inspect && handler.sharedRuntimeFor?.(game));
