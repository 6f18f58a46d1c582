/*
 * Sets up a game folder on the disk for tests of engine handlers, and wraps the handler's
 * operations so that a test needs to pass neither folder, game nor signal. The handler finds the
 * folder through a stubbed Steam search, and downloads go to the test host. Operations that a
 * handler doesn't have resolve to undefined.
 */
import { onTestFinished, vi } from 'vitest';
import type { MadeFile } from '#node/testing/make-zip.ts';
import { makeZip } from '#node/testing/make-zip.ts';
import { filesBelow, writeFiles } from '#node/testing/temporary-folder.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { EngineHandler } from '../../mods/engine-handler.ts';
import { CONFLICT_BACKUP_DIR } from '../../mods/install/conflict-backups.ts';
import { testEngineHost } from '../../mods/testing/engine-host.ts';

/**
 * The game's facts and the served archive have to share this address, or an install wouldn't find
 * the mod.
 */
const MOD = 'https://files.example/mod.zip';

export interface GameFacts extends Pick<CatalogGame, 'id' | 'name' | 'steamAppId'> {
  engineConfig: object | null;
}

/** A game on the disk, found through Steam, with its handler's operations. */
export async function gameFolder(
  createHandler: (find: { findSteamGameInstallPath: () => Promise<string> }) => EngineHandler,
  facts: GameFacts,
  files: Readonly<Record<string, string>>,
) {
  const host = await testEngineHost();
  // Loaders are downloaded with the global `fetch`, not with the host's.
  vi.stubGlobal('fetch', (url: string) => host.host.fetch(url));
  // A stubbed global would otherwise carry over into the next test.
  onTestFinished(() => void vi.unstubAllGlobals());
  await writeFiles(host.game, files);
  const handler = createHandler({ findSteamGameInstallPath: async () => host.game });
  // The cast hides that only these fields exist: a handler that reads another one gets undefined.
  const game = { modFileUrl: MOD, ...facts } as unknown as CatalogGame;
  // A new signal for each call, and none of them is ever aborted.
  const signal = () => new AbortController().signal;
  return {
    ...host,
    folder: host.game,
    /** The short words under the game in the setup screen. */
    details: async () => (await handler.detect?.(game))?.[0]?.details,
    inspect: async () => handler.inspect?.(host.game, game),
    // A plain string stands for an archive entry of which only the name matters.
    async install(...archive: (string | MadeFile)[]) {
      const made = archive.map((file) => (typeof file === 'string' ? { name: file } : file));
      // Served anew each time, so a second install can bring a different archive.
      host.serve(MOD, await makeZip(made));
      return handler.installMod?.(host.game, game, signal());
    },
    ensureRuntime: async () => handler.ensureRuntime?.(host.game, game, signal()),
    clean: async () => handler.deepClean?.(host.game, game, signal()),
    uninstall: async () => handler.uninstall?.(host.game, game, signal()),
    recover: async () => handler.recoverConflicts?.(host.game, game, signal()),
    launch: async () => handler.launch?.(host.game, game),
    /** Without the backups of replaced files. */
    async look() {
      const all = Object.entries(await filesBelow(host.game));
      return Object.fromEntries(all.filter(([name]) => !name.startsWith(CONFLICT_BACKUP_DIR)));
    },
  };
}
