import { samePath } from '#node/paths.ts';
import { getEngineHost } from '../engine-host.ts';
import type { Ledger, LedgerName } from './ledger-file.ts';
import { readLedger, writeLedger } from './ledger-file.ts';
import type { Footprint, FootprintFile, InstallRecord, RuntimeOwner } from './records.ts';
import { ownedFiles } from './records.ts';

const SEPARATOR = '::';
type Runtimes = Readonly<Record<string, RuntimeOwner>>;

const entryOf = <T>(ledger: Readonly<Record<string, T>>, key: string): T | null =>
  Object.hasOwn(ledger, key) ? (ledger[key] as T) : null;
const without = <T>(ledger: Ledger<T>, key: string): Ledger<T> =>
  Object.fromEntries(Object.entries(ledger).filter(([other]) => other !== key));

const splitKey = (key: string): { folder: string; owner: string } => {
  const cut = key.lastIndexOf(SEPARATOR);
  return { folder: key.slice(0, cut), owner: key.slice(cut + SEPARATOR.length) };
};

/** The key as it stands in the ledger: a folder may have been recorded in other letters. */
const knownKey = (ledger: Ledger<unknown>, key: string, isSame: (other: string) => boolean): string =>
  Object.hasOwn(ledger, key) ? key : (Object.keys(ledger).find(isSame) ?? key);

function footprintKey(ledger: Ledger<Footprint>, installPath: string, owner: string): string {
  return knownKey(ledger, installPath + SEPARATOR + owner, (key) => {
    const other = splitKey(key);
    return other.owner === owner && samePath(other.folder, installPath);
  });
}

const runtimeKey = (ledger: Ledger<Runtimes>, installPath: string): string =>
  knownKey(ledger, installPath, (folder) => samePath(folder, installPath));

/**
 * What was installed where, on this machine only. All operations are synchronous and throw when a ledger is damaged or
 * can't be written.
 */
export function ledgersIn(folder: () => string) {
  const read = <T>(name: LedgerName) => readLedger<T>(folder(), name);
  const write = <T>(name: LedgerName, content: Ledger<T>) => writeLedger(folder(), name, content);

  const installs = () => read<InstallRecord>('installs.json');
  const footprints = () => read<Footprint>('footprints.json');
  const runtimes = () => read<Runtimes>('runtimes.json');

  const setFootprint = (installPath: string, owner: string, footprint: Footprint) => {
    const ledger = footprints();
    write('footprints.json', { ...ledger, [footprintKey(ledger, installPath, owner)]: footprint });
  };

  return {
    getInstall: (gameId: string): InstallRecord | null => entryOf(installs(), gameId),
    getInstallPath: (gameId: string): string | null => entryOf(installs(), gameId)?.path ?? null,
    getInstalledSourceHash: (gameId: string): string | null =>
      entryOf(installs(), gameId)?.sourceHash ?? null,
    setInstall: (gameId: string, record: InstallRecord): void =>
      write('installs.json', { ...installs(), [gameId]: record }),
    clearInstall(gameId: string): void {
      const ledger = installs();
      if (Object.hasOwn(ledger, gameId)) write('installs.json', without(ledger, gameId));
    },

    getFootprint(installPath: string, owner: string): Footprint | null {
      const ledger = footprints();
      return entryOf(ledger, footprintKey(ledger, installPath, owner));
    },
    beginInstall: (installPath: string, owner: string, runtime?: string, priorFiles: FootprintFile[] = []) =>
      setFootprint(installPath, owner, { status: 'installing', files: priorFiles, runtime }),
    completeInstall: (installPath: string, owner: string, files: FootprintFile[], runtime?: string) =>
      setFootprint(installPath, owner, { status: 'installed', files, runtime }),
    clearFootprint(installPath: string, owner: string): void {
      const ledger = footprints();
      const key = footprintKey(ledger, installPath, owner);
      if (Object.hasOwn(ledger, key)) write('footprints.json', without(ledger, key));
    },
    /** Of mods and of shared loaders. */
    gameIdsOnPath: (installPath: string): string[] =>
      Object.keys(footprints())
        .map(splitKey)
        .filter((other) => other.folder === installPath || samePath(other.folder, installPath))
        .map(({ owner }) => owner),
    listInstallingFootprints: () =>
      Object.entries(footprints())
        .filter(([, { status }]) => status === 'installing')
        .map(([key, footprint]) => ({ ...splitKey(key), footprint })),

    getRuntimeOwner(installPath: string, runtimeId: string): RuntimeOwner | null {
      const ledger = runtimes();
      return entryOf(entryOf(ledger, runtimeKey(ledger, installPath)) ?? {}, runtimeId);
    },
    setRuntimeOwner(installPath: string, runtimeId: string, owner: RuntimeOwner): void {
      const ledger = runtimes();
      const key = runtimeKey(ledger, installPath);
      write('runtimes.json', { ...ledger, [key]: { ...entryOf(ledger, key), [runtimeId]: owner } });
    },
    clearRuntimeOwner(installPath: string, runtimeId: string): void {
      const ledger = runtimes();
      const key = runtimeKey(ledger, installPath);
      const present = entryOf(ledger, key) ?? {};
      if (!Object.hasOwn(present, runtimeId)) return;
      const left = without(present, runtimeId);
      write('runtimes.json', Object.keys(left).length ? { ...ledger, [key]: left } : without(ledger, key));
    },

    /** For a game that was moved with all that was installed into it. What is recorded of the new folder stays. */
    moveRecords(from: string, to: string): void {
      const loaders = runtimes();
      const [former, present] = [runtimeKey(loaders, from), runtimeKey(loaders, to)];
      if (Object.hasOwn(loaders, former)) {
        const moved = { ...entryOf(loaders, former), ...entryOf(loaders, present) };
        write('runtimes.json', { ...without(loaders, former), [present]: moved });
      }

      const entries = Object.entries(footprints());
      const isMoved = ([key]: (typeof entries)[number]) => samePath(splitKey(key).folder, from);
      const moved = entries
        .filter(isMoved)
        .map(([key, footprint]) => [to + SEPARATOR + splitKey(key).owner, footprint]);
      const others = entries.filter((entry) => !isMoved(entry));
      write('footprints.json', { ...Object.fromEntries(moved), ...Object.fromEntries(others) });

      // Last, as they lead to the other records: a killed move is finished by the next one.
      const records = Object.entries(installs()).map(([gameId, record]) => {
        return [gameId, samePath(record.path, from) ? { ...record, path: to } : record];
      });
      write('installs.json', Object.fromEntries(records));
    },
  };
}

/** A shared loader's files are a footprint of their own. */
export const runtimeFootprintOwner = (runtimeId: string): string => `__runtime__:${runtimeId}`;

export const {
  getInstall,
  getInstallPath,
  getInstalledSourceHash,
  setInstall,
  clearInstall,
  getFootprint,
  beginInstall,
  completeInstall,
  clearFootprint,
  gameIdsOnPath,
  listInstallingFootprints,
  getRuntimeOwner,
  setRuntimeOwner,
  clearRuntimeOwner,
  moveRecords,
} = ledgersIn(() => getEngineHost().appDataDir());

/** All files that the application installed for a game's mod: its own and those of its loader. */
export function broughtFiles(installPath: string, gameId: string): string[] {
  const mod = getFootprint(installPath, gameId);
  const loader = mod?.runtime ? getFootprint(installPath, runtimeFootprintOwner(mod.runtime)) : null;
  return [...ownedFiles(mod), ...ownedFiles(loader)].map(({ rel }) => rel);
}
