import { randomInt } from 'node:crypto';
import { createServer } from 'node:net';

/** The streamer's own service always listens here: rules and broadcasting programs keep absolute addresses. */
export const SERVICE_PORT = 7300;

export interface Ports {
  /** The port that takes the place of a usual one: the same one for the same question. */
  of(usual: number): number;
  release(): Promise<void>;
}

export const usualPorts: Ports = { of: (usual) => usual, release: async () => {} };

// Below the range from which systems take ports for outgoing connections.
const FIRST = 12_000;
const BLOCKS = 300;
const BLOCK_SIZE = 64;

/** Holds a port until the returned function is called; null when somebody else has it. */
const hold = (port: number) =>
  new Promise<(() => Promise<void>) | null>((resolve) => {
    const server = createServer((socket) => socket.destroy());
    server.once('error', () => resolve(null));
    server.listen(port, '127.0.0.1', () => {
      server.unref();
      resolve(() => new Promise((closed) => server.close(() => closed())));
    });
  });

async function isFree(port: number): Promise<boolean> {
  const letGo = await hold(port);
  await letGo?.();
  return letGo !== null;
}

/**
 * Other ports for the usual ones. A run keeps a block of ports for itself by holding its first one, so that no
 * other run takes a port that is closed for a moment.
 */
export async function freePorts(usual: readonly number[]): Promise<Ports> {
  const distinct = [...new Set(usual)];
  for (let tries = 0; tries < BLOCKS; tries++) {
    const guard = FIRST + randomInt(BLOCKS) * BLOCK_SIZE;
    const release = await hold(guard);
    if (!release) continue;
    const taken = new Map(distinct.map((port, index) => [port, guard + 1 + index]));
    if ((await Promise.all([...taken.values()].map(isFree))).every(Boolean)) {
      return { of: (port) => taken.get(port) ?? port, release };
    }
    await release();
  }
  throw new Error('No free block of ports was found');
}
