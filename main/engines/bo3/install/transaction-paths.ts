import { dirname, join } from 'node:path';
import { portablePathParts } from './archive-paths.ts';

/** The mod's folder in one copy of the game, and whose it is. */
export interface ModPlace {
  /** The game's. */
  folder: string;
  gameId: string;
  /** Of the mod, relative to the game's: "mods/kelvori". */
  modRoot: string;
}

export interface TransactionPaths {
  /** Where the game reads the mod. */
  active: string;
  parent: string;
  /** The new files, until they are complete. */
  stage: string;
  /** The old ones, until the new ones are known to the ledgers. */
  backup: string;
  marker: string;
  markerTemp: string;
}

/** All on one disk, so that whole folders change places at once. */
export function getTransactionPaths({ folder, modRoot }: Omit<ModPlace, 'gameId'>): TransactionPaths {
  const parts = portablePathParts(modRoot, false);
  const active = join(folder, ...parts);
  const parent = dirname(active);
  const beside = (name: string) => join(parent, `.${parts.at(-1)}.kvr-${name}`);
  return {
    active,
    parent,
    stage: beside('stage'),
    backup: beside('backup'),
    marker: beside('transaction.json'),
    markerTemp: beside('transaction.json.tmp'),
  };
}
