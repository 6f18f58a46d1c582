import { existsSync } from 'node:fs';
import { placeOf } from '../mods/ledger/footprint-files.ts';

/** What to tell the streamer about a folder without the game's program, which may be any of these; null: it is there. */
export const missingProgram = (folder: string, programs: readonly string[]): string | null =>
  programs.some((program) => existsSync(placeOf(folder, program)))
    ? null
    : `Select the folder containing ${programs[0]}.`;
