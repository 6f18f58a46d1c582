import { existsSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { GtaVEdition } from '#shared/engine-config/gta-v.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import type { AcceptInstallDir, RockstarSearch } from '../../mods/find/rockstar.ts';

export const GTA_V_EDITION_EXE = { legacy: 'GTA5.exe', enhanced: 'GTA5_Enhanced.exe' } as const;
export const GTA_V_EDITION_LABEL = { legacy: 'Legacy', enhanced: 'Enhanced' } as const;

const otherEdition = (edition: GtaVEdition): GtaVEdition => (edition === 'legacy' ? 'enhanced' : 'legacy');

/** Null for a folder with both programs, or whose name contradicts its program: it was put together from two. */
export function classifyGtaVEdition(
  folderName: string,
  hasLegacy: boolean,
  hasEnhanced: boolean,
): GtaVEdition | null {
  if (hasLegacy === hasEnhanced) return null;
  const edition = hasEnhanced ? 'enhanced' : 'legacy';
  return folderName.toLowerCase().includes(otherEdition(edition)) ? null : edition;
}

export const gtaVEditionOfInstallPath = (folder: string): GtaVEdition | null =>
  classifyGtaVEdition(
    basename(resolve(folder)),
    existsSync(join(folder, GTA_V_EDITION_EXE.legacy)),
    existsSync(join(folder, GTA_V_EDITION_EXE.enhanced)),
  );

const gtaVEditionOfInstallPathAsync = async (folder: string): Promise<GtaVEdition | null> =>
  classifyGtaVEdition(
    basename(resolve(folder)),
    await pathExists(join(folder, GTA_V_EDITION_EXE.legacy)),
    await pathExists(join(folder, GTA_V_EDITION_EXE.enhanced)),
  );

const isOfEdition =
  (edition: GtaVEdition): AcceptInstallDir =>
  async (folder) =>
    (await gtaVEditionOfInstallPathAsync(folder)) === edition;

/** Created once for each edition: the search caches its results by this function. */
export const GTA_V_EDITION_GUARDS: Readonly<Record<GtaVEdition, AcceptInstallDir>> = {
  legacy: isOfEdition('legacy'),
  enhanced: isOfEdition('enhanced'),
};

export const rockstarGtaVEditionOptions = (edition: GtaVEdition): RockstarSearch => ({
  markerPaths: [GTA_V_EDITION_EXE[edition]],
  acceptInstallDir: GTA_V_EDITION_GUARDS[edition],
});

export const wrongEditionMessage = (edition: GtaVEdition): string =>
  fillParams(GAME_FAILURES.pickGtaEdition, {
    edition: GTA_V_EDITION_LABEL[edition],
    program: GTA_V_EDITION_EXE[edition],
    other: GTA_V_EDITION_LABEL[otherEdition(edition)],
  });
