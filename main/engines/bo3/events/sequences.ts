import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { writeJsonAtomic } from '#node/files.ts';
import type { Clock } from '#shared/clock.ts';
import { MAX_SEQUENCE } from './envelope.ts';

const SEQUENCE_FILE = 'call-of-duty-zombies-sequences.json';

/** Without a readable file the numbers continue from the clock, which is ahead of all that were ever used. */
function readLastNumbers(path: string): Map<string, unknown> {
  try {
    const { version, byGame } = JSON.parse(readFileSync(path, 'utf8'));
    return new Map(version === 1 && !Array.isArray(byGame) ? Object.entries(byGame) : []);
  } catch {
    return new Map();
  }
}

/** The events' sequence numbers. The mod runs each one once, so none may ever be used twice. */
export function createSequences(folder: string, clock: Pick<Clock, 'now'>) {
  const path = join(folder, SEQUENCE_FILE);
  let lastNumbers: Map<string, unknown> | null = null;
  let assigned = 0;
  let persisted = 0;
  let writing: Promise<void> | null = null;

  async function write(): Promise<void> {
    const generation = assigned;
    await writeJsonAtomic(path, { version: 1, byGame: Object.fromEntries(lastNumbers ?? []) });
    persisted = generation;
  }

  return {
    next(gameId: string): number {
      lastNumbers ??= readLastNumbers(path);
      const last = lastNumbers.get(gameId);
      const prior = Number.isSafeInteger(last) ? (last as number) : 0;
      const sequence = Math.max(prior + 1, Math.floor(clock.now() / 1000));
      if (sequence > MAX_SEQUENCE) {
        throw new Error('Black Ops III event sequence space has been exhausted.');
      }
      lastNumbers.set(gameId, sequence);
      assigned++;
      return sequence;
    },

    /** Resolves when every number that was given out so far is on the disk. */
    async persist(): Promise<void> {
      const wanted = assigned;
      while (persisted < wanted) {
        writing ??= write().finally(() => {
          writing = null;
        });
        await writing;
      }
    },
  };
}
