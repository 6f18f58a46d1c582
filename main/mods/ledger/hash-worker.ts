import { Worker } from 'node:worker_threads';

/** Reads in pieces: a game's archives can be larger than what fits into memory. */
const SOURCE = `
const { createHash } = require('node:crypto');
const { closeSync, openSync, readSync } = require('node:fs');
const { parentPort } = require('node:worker_threads');
const piece = Buffer.allocUnsafe(1 << 20);

function digestOf(path) {
  const file = openSync(path, 'r');
  try {
    const hash = createHash('sha256');
    for (let read; (read = readSync(file, piece)) > 0; ) hash.update(piece.subarray(0, read));
    return hash.digest('hex');
  } finally {
    closeSync(file);
  }
}

parentPort.on('message', ({ id, path }) => {
  let digest = null;
  try {
    digest = digestOf(path);
  } catch {}
  parentPort.postMessage({ id, digest });
});
`;

type Answer = { id: number; digest: string | null };

const MAX_SPAWNS = 3;

let quitting = false;
process.once('exit', () => {
  quitting = true;
});

/**
 * One worker thread that hashes for all callers. Resolves to undefined when it can't, and the caller hashes the file
 * itself.
 */
export function createHashWorker(spawn: () => Worker = () => new Worker(SOURCE, { eval: true })) {
  let hashWorkerSpawnsLeft = MAX_SPAWNS;
  let worker: Worker | null = null;
  let nextHashRequestId = 0;
  const pendingHashRequests = new Map<number, (digest: string | null | undefined) => void>();

  function failHashWorker(failed: Worker, cause: unknown): void {
    if (failed !== worker || quitting) return;
    worker = null;
    const left = `${hashWorkerSpawnsLeft} respawn${hashWorkerSpawnsLeft === 1 ? '' : 's'} left`;
    const fallback = hashWorkerSpawnsLeft ? '' : ' — in-process fallback for the rest of the session';
    console.error(`[install-state] hash worker died (${left}${fallback}):`, cause);
    const waiting = [...pendingHashRequests.values()];
    pendingHashRequests.clear();
    for (const answer of waiting) answer(undefined);
  }

  function obtainWorker(): Worker | null {
    if (worker || !hashWorkerSpawnsLeft) return worker;
    hashWorkerSpawnsLeft--;
    try {
      const started = spawn();
      started.on('message', ({ id, digest }: Answer) => {
        pendingHashRequests.get(id)?.(digest);
        pendingHashRequests.delete(id);
        if (!pendingHashRequests.size) started.unref();
      });
      started.on('error', (error) => failHashWorker(started, error));
      started.on('exit', (code) => failHashWorker(started, `exit code ${code}`));
      // An idle worker must not keep the application from quitting.
      started.unref();
      worker = started;
    } catch (error) {
      console.error('[install-state] hash worker unavailable — using in-process hashing:', error);
      hashWorkerSpawnsLeft = 0;
    }
    return worker;
  }

  return function requestWorkerHash(path: string): Promise<string | null | undefined> {
    const current = obtainWorker();
    if (!current) return Promise.resolve(undefined);
    return new Promise((resolve) => {
      const id = nextHashRequestId++;
      if (!pendingHashRequests.size) current.ref();
      pendingHashRequests.set(id, resolve);
      try {
        current.postMessage({ id, path });
      } catch {
        pendingHashRequests.delete(id);
        resolve(undefined);
      }
    });
  };
}
