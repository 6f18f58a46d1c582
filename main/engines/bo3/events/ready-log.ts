import type { Stats } from 'node:fs';
import { createReadStream } from 'node:fs';

/** What the mod writes into the game's log once it takes events. */
export const READY_MARKER = 'KVR|READY|3|';
const LOG_CHUNK_BYTES = 64 * 1024;
/** Longer than the marker, which may lie across two chunks. */
const LOG_CHUNK_OVERLAP = 32;

type LogStats = Pick<Stats, 'size' | 'mtimeMs' | 'birthtimeMs'>;
type Verdict = LogStats & { runStart: number; ready: boolean };

async function logRangeHasReady(path: string, size: number, floor: number): Promise<boolean> {
  if (floor >= size) return false;
  const range = { start: floor, end: size - 1, highWaterMark: LOG_CHUNK_BYTES };
  let seen = '';
  for await (const chunk of createReadStream(path, { ...range, encoding: 'latin1' })) {
    seen = seen.slice(-LOG_CHUNK_OVERLAP) + chunk;
    if (seen.includes(READY_MARKER)) return true;
  }
  return false;
}

/** Caches how far each log has been read: it is checked every few seconds, and grows all evening. */
export function createReadyLog() {
  const logVerdicts = new Map<string, Verdict>();

  /** Whether the mod has reported ready in the run of the game that began at this time. */
  return async function blackOps3LogShowsReady(
    path: string,
    { size, mtimeMs, birthtimeMs }: LogStats,
    runStart: number,
  ): Promise<boolean> {
    const known = logVerdicts.get(path);
    const before = known?.runStart === runStart ? known : undefined;
    if (before?.size === size && before.mtimeMs === mtimeMs) return before.ready;
    const isSameFile = !before?.birthtimeMs || !birthtimeMs || before.birthtimeMs === birthtimeMs;
    const grown = before && isSameFile && size > before.size && mtimeMs >= before.mtimeMs ? before : null;
    // The marker comes early in a run, and the application may have been started late.
    const floor = grown ? Math.max(0, grown.size - LOG_CHUNK_OVERLAP) : 0;
    const ready = grown?.ready || (await logRangeHasReady(path, size, floor));
    logVerdicts.set(path, { size, mtimeMs, birthtimeMs, runStart, ready });
    return ready;
  };
}
