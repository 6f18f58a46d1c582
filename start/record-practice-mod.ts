import type { LaidOutMod } from '#local-service/mods/practice-library.ts';
import { hashSourceUrl } from '#main/mods/ledger/file-hash.ts';
import { buildFootprintFiles } from '#main/mods/ledger/footprint-files.ts';
import { ledgersIn } from '#main/mods/ledger/ledgers.ts';

/** Without a record the application takes the mod for an outdated one, and its files for the streamer's own. */
export function recordPracticeMod(userData: string, { game, folder, files }: LaidOutMod): void {
  const ledgers = ledgersIn(() => userData);
  ledgers.completeInstall(folder, game.id, buildFootprintFiles(folder, files));
  ledgers.setInstall(game.id, { path: folder, sourceHash: hashSourceUrl(game.modFileUrl ?? '') });
}
