import { dirname } from 'node:path';
import { pathExists, samePath } from '#node/paths.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { IpcResult } from '#shared/result.ts';
import { CodedError, errorText, fail, ok } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { EngineHandler } from '../engine-handler.ts';

import type { ResolvedInstall } from '../find/resolve-install.ts';
import { resolveInstall, runtimeGateApplies } from '../find/resolve-install.ts';
import { otherModsIn } from '../install/other-mods.ts';
import { FREE_SOME_SPACE, isDiskFull } from '../install/write-failure.ts';
import { hashFileAsync } from '../ledger/file-hash.ts';
import { placeOf } from '../ledger/footprint-files.ts';
import { gameIdsOnPath, getFootprint, getInstallPath, moveRecords } from '../ledger/ledgers.ts';
import type { FootprintFile } from '../ledger/records.ts';
import { ownedFiles } from '../ledger/records.ts';

/** Why an operation wasn't started, as a message for the streamer. Any other error is a fault. */
export class Refusal extends CodedError {
  override readonly name = 'Refusal';
}

/** The interface shows this text unchanged. */
export const faultText = (error: unknown): string =>
  `Error: ${isDiskFull(error) ? FREE_SOME_SPACE : errorText(error)}`;

/** Runs an operation that changes no game folder, and returns its result as an `IpcResult`. */
export async function answering<T>(failureCode: string, work: () => Promise<T>): Promise<IpcResult<T>> {
  try {
    return ok(await work());
  } catch (error) {
    return error instanceof Refusal ? fail(error.code, error.message) : fail(failureCode, faultText(error));
  }
}

export type FindHandler = (engine: string | null | undefined) => EngineHandler | null;

/** A handler that supports these operations. */
export type HandlerWith<K extends keyof EngineHandler> = EngineHandler & Required<Pick<EngineHandler, K>>;

export async function requireGame(
  catalogue: Pick<Catalogue, 'getCatalogGame'>,
  gameId: string,
): Promise<CatalogGame> {
  const game = await catalogue.getCatalogGame(gameId);
  if (!game) throw new Refusal('NO_GAME', fillParams(GAME_FAILURES.notFound, { game: gameId }));
  return game;
}

/** `missing` says what the engine doesn't have: "No mod installer". */
export function requireHandler<K extends keyof EngineHandler>(
  findHandler: FindHandler,
  { engine }: Pick<CatalogGame, 'engine'>,
  operations: readonly K[],
  missing: string,
): HandlerWith<K> {
  const handler = findHandler(engine);
  if (!handler || operations.some((operation) => !handler[operation])) {
    throw new Refusal('NO_HANDLER', `${missing} for engine '${engine}'`);
  }
  return handler as HandlerWith<K>;
}

async function isAnyThere(folder: string, files: readonly FootprintFile[]): Promise<boolean> {
  for (const { rel } of files) if (await pathExists(placeOf(folder, rel))) return true;
  return false;
}

/** In a game that was installed anew, other mods may have brought files of the same names. */
async function isAnyOurs(folder: string, files: readonly FootprintFile[]): Promise<boolean> {
  for (const { rel, sha256 } of files)
    if ((await hashFileAsync(placeOf(folder, rel))) === sha256) return true;
  return false;
}

const filesRecordedIn = (folder: string, owners = gameIdsOnPath(folder)): FootprintFile[] =>
  owners.flatMap((owner) => getFootprint(folder, owner)?.files ?? []);

/** Where a store or the streamer has moved a game with its mod, the records follow. */
export async function followGame(gameId: string, folder: string): Promise<void> {
  const former = getInstallPath(gameId);
  if (!former || samePath(former, folder)) return;
  const recorded = filesRecordedIn(former);
  // Another copy with a mod of its own: the first one's drive may only be unplugged.
  if (recorded.length && getFootprint(folder, gameId) && !(await pathExists(dirname(former)))) return;
  // After a killed move only the install record is left behind.
  const files = ownedFiles({ files: recorded.length ? recorded : filesRecordedIn(folder) });
  if ((await isAnyOurs(folder, files)) && !(await isAnyThere(former, files))) moveRecords(former, folder);
}

export async function findInstall(
  handler: EngineHandler,
  game: CatalogGame,
): Promise<ResolvedInstall | null> {
  const install = await resolveInstall(handler, game, getInstallPath(game.id));
  if (install) await followGame(game.id, install.path);
  return install;
}

/**
 * The recorded folder of a game that isn't found any more, while files of its mod are there: a store removes only its
 * own files. Nothing but an uninstall may work in it.
 */
export async function findModLeftBehind({ id }: Pick<CatalogGame, 'id'>): Promise<string | null> {
  const folder = getInstallPath(id);
  if (!folder) return null;
  // A loader that no other mod needs is left over, too.
  const owners = otherModsIn(folder, id).length ? [id] : gameIdsOnPath(folder);
  return (await isAnyThere(folder, filesRecordedIn(folder, owners))) ? folder : null;
}

export async function requireInstall(
  handler: EngineHandler,
  game: CatalogGame,
  { orModLeftBehind = false }: { orModLeftBehind?: boolean } = {},
): Promise<ResolvedInstall> {
  const install = await findInstall(handler, game);
  if (install) return install;
  const path = orModLeftBehind ? await findModLeftBehind(game) : null;
  if (path) return { path, source: 'manual', recorded: true, candidates: [] };
  throw new Refusal('NO_INSTALL', GAME_FAILURES.installNotFound);
}

/** A mod without its loader would only seem to be installed. */
export async function requireRuntime(
  handler: EngineHandler,
  game: CatalogGame,
  folder: string,
  before: 'loaderBeforeInstall' | 'loaderBeforeLaunch',
): Promise<void> {
  if (!runtimeGateApplies(handler, game)) return;
  const found = await handler.inspect?.(folder, game);
  if (found?.runtimePresent && !found.runtimeNeedsRepair && !found.runtimeBaselineRequired) return;
  throw new Refusal('RUNTIME_UPDATE_REQUIRED', GAME_FAILURES[before]);
}
