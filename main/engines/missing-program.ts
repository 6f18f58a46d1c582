import { existsSync } from 'node:fs';
import { placeOf } from '../mods/ledger/footprint-files.ts';

/** Null when the folder has one of these programs of the game, else a message for the streamer. */
export const missingProgram = (folder: string, programs: readonly string[]): string | null =>
  programs.some((program) => existsSync(placeOf(folder, program)))
    ? null
    : `Select the folder containing ${programs[0]}.`;
