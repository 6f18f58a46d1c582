import { existsSync } from 'node:fs';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';
import { placeOf } from '../mods/ledger/footprint-files.ts';

/** Null when the folder has one of these programs of the game, else a message for the streamer. */
export const missingProgram = (folder: string, programs: readonly string[]): string | null =>
  programs.some((program) => existsSync(placeOf(folder, program)))
    ? null
    : fillParams(GAME_FAILURES.pickFolderWith, { program: programs[0] ?? '' });
