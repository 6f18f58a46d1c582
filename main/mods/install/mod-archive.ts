import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { ArchiveFile } from '#node/archive.ts';
import { withArchive } from '#node/archive.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { getEngineHost } from '../engine-host.ts';
import type { FolderChanges } from './folder-changes.ts';
import { downloadFileWithNet } from './mod-download.ts';

export interface ModArchiveOptions {
  /** The archive must hold exactly these, in whatever letter case. */
  allowedFiles?: readonly string[];
  /** What the messages call the mod: "The <label> mod archive …". */
  label?: string;
  /** Throws for names that this mod must not contain. Called before anything is written. */
  checkFiles?: (names: readonly string[]) => void | Promise<void>;
  /** The path of an archive's file in this copy of the game; null: nowhere. */
  placeOf?: (name: string) => string | null;
  signal: AbortSignal;
}

export interface ExtractedArchive {
  /** In the archive's order, each once. */
  rels: string[];
  preexistedRels: Set<string>;
}

function checkAllowed(names: readonly string[], allowed: readonly string[], label: string): void {
  const expected = new Set(allowed.map((name) => name.toLowerCase()));
  const seen = new Set<string>();
  for (const name of names) {
    const key = name.toLowerCase();
    if (!expected.has(key))
      throw new Error(fillParams(GAME_FAILURES.archiveUnexpected, { label, file: name }));
    if (seen.has(key)) throw new Error(fillParams(GAME_FAILURES.archiveDuplicate, { label, file: name }));
    seen.add(key);
  }
  const missing = allowed.filter((name) => !seen.has(name.toLowerCase()));
  if (missing.length)
    throw new Error(fillParams(GAME_FAILURES.archiveIncomplete, { label, files: missing.join(', ') }));
}

/** Names that differ in letter case only are one file on Windows: the first name and the last content win. */
function filesByPlace(
  files: readonly ArchiveFile[],
  placeOf: NonNullable<ModArchiveOptions['placeOf']>,
): { rel: string; content: AsyncIterable<Uint8Array> }[] {
  const places = new Map<string, { rel: string; file: ArchiveFile }>();
  for (const file of files) {
    const place = placeOf(file.name);
    if (place === null) continue;
    const key = place.toLowerCase();
    places.set(key, { rel: places.get(key)?.rel ?? place, file });
  }
  return [...places.values()].map(({ rel, file }) => ({ rel, content: file.read() }));
}

/** Downloads a mod and puts its files into the game's folder. */
export async function installModArchiveHashed(
  changes: FolderChanges,
  url: string,
  { allowedFiles, label = 'mod', checkFiles, placeOf = (name) => name, signal }: ModArchiveOptions,
): Promise<ExtractedArchive> {
  const archive = join(getEngineHost().tempDir(), `kvr-mod-${Date.now()}.zip`);
  try {
    await downloadFileWithNet(url, archive, { signal });
    return await withArchive(
      archive,
      async (files) => {
        const names = files.map(({ name }) => name);
        if (allowedFiles) checkAllowed(names, allowedFiles, label);
        await checkFiles?.(names);
        const newFiles = filesByPlace(files, placeOf);
        await changes.write(newFiles);
        const rels = newFiles.map(({ rel }) => rel);
        const preexisted = changes.writtenFiles().filter((file) => file.preexisted);
        return { rels, preexistedRels: new Set(preexisted.map(({ rel }) => rel)) };
      },
      { allowDuplicates: true },
    );
  } finally {
    await rm(archive, { force: true }).catch(() => {});
  }
}
