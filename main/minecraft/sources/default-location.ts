/*
 * Suggests a folder and a memory size for a new server. getDefaultLocationInfo measures the free
 * space for the documents folder and, on Windows, of C and D; chooseDefaultLocation then decides
 * from these numbers without touching a disk. The documents folder stays the recommendation even
 * when space is short, and a roomier drive is only offered beside it.
 */
import { statfs } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { McDefaultLocation } from '#shared/minecraft/server.ts';
import type { McMachine } from '../machine.ts';

const SERVER_ROOT_FOLDER = 'KVR Minecraft Servers';
const LOW_SPACE_THRESHOLD_GB = 10;
const BYTES_PER_GB = 1024 ** 3;

type DriveSpace = { letter: string; root: string; freeGb: number };

/** Windows drops dots at a name's end, and a name of dots alone would be another folder. */
const sanitizeFolderName = (name: string): string =>
  name
    .replace(/[<>:"/\\|?*]/g, '')
    .replace(/\s+/g, ' ')
    .replace(/[. ]+$/, '')
    .trim() || 'Server';

/**
 * A game called "Sky: War?.." gets the folder "Sky War", and one called "..." gets "Server". Names
 * that differ only in removed characters share a path.
 */
export const resolveDefaultServerPath = (base: string, gameName: string): string =>
  join(base, SERVER_ROOT_FOLDER, sanitizeFolderName(gameName));

const systemRamGb = ({ memoryBytes }: McMachine): number => Math.round(memoryBytes / BYTES_PER_GB);

/**
 * Half of the memory, held between 2 and 4 GB: 5 GB gives 2, 6 GB gives 3, and 8 GB or more gives
 * 4.
 */
export const recommendRamGb = (machine: McMachine): number =>
  Math.min(4, Math.max(2, Math.floor(systemRamGb(machine) / 2)));

/**
 * A path that can't be queried counts as full, so a drive that doesn't exist can't become the
 * alternative.
 */
const freeGbAt = (path: string): Promise<number> =>
  statfs(path).then(
    ({ bavail, bsize }) => Math.floor((bavail * bsize) / BYTES_PER_GB),
    () => 0,
  );

export function chooseDefaultLocation(
  machine: McMachine,
  gameName: string,
  documentsFreeGb: number,
  drives: readonly DriveSpace[],
): McDefaultLocation {
  const { documents } = machine.folders;
  const lowSpace = documentsFreeGb < LOW_SPACE_THRESHOLD_GB;
  // With 6 GB free for documents on C and 200 GB on D, D is chosen. With 10 GB free for documents,
  // lowSpace is false and the filter leaves nothing.
  const [roomier] = drives
    .filter(
      ({ letter, freeGb }) => lowSpace && letter !== documents[0]?.toUpperCase() && freeGb > documentsFreeGb,
    )
    .sort((a, b) => b.freeGb - a.freeGb);
  return {
    recommendedPath: resolveDefaultServerPath(documents, gameName),
    recommendedDriveFreeGb: documentsFreeGb,
    lowSpace,
    alternativeDrivePath: roomier ? resolveDefaultServerPath(roomier.root, gameName) : null,
    alternativeDriveFreeGb: roomier?.freeGb ?? null,
    recommendedRamGb: recommendRamGb(machine),
    systemRamGb: systemRamGb(machine),
  };
}

/** Where a new server goes, and with how much memory. */
export async function getDefaultLocationInfo(
  machine: McMachine,
  gameName: string,
): Promise<McDefaultLocation> {
  const { documents } = machine.folders;
  // The queries start here and run while the documents folder is measured.
  const drives = (machine.platform === 'win32' ? ['C', 'D'] : []).map(async (letter) => {
    const root = machine.driveRoot(letter);
    return { letter, root, freeGb: await freeGbAt(root) };
  });
  // Not every home folder has Documents yet; the setup makes it.
  const freeGb = await freeGbAt((await pathExists(documents)) ? documents : dirname(documents));
  return chooseDefaultLocation(machine, gameName, freeGb, await Promise.all(drives));
}
