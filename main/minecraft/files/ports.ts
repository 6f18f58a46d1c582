/*
 * Finds a loopback port by binding a temporary server and closing it again, so the number returned
 * is not reserved.
 */
import { createServer } from 'node:net';

export const LOOPBACK = '127.0.0.1';

/** The port that could be bound, free again; null when it is taken. */
const tryListen = (port: number): Promise<number | null> =>
  new Promise((resolve) => {
    const probe = createServer().on('error', () => resolve(null));
    probe.listen({ port, host: LOOPBACK, exclusive: true }, () => {
      const address = probe.address();
      // Resolves only once the probe is closed, so the caller can bind the port.
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : null));
    });
  });

export async function findFreePort(preferred: number): Promise<number> {
  // Port 0 lets the system choose.
  const port = (await tryListen(preferred)) ?? (await tryListen(0));
  if (port === null) throw new Error(`No free port on ${LOOPBACK}`);
  return port;
}
