import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { openSignIn, sameEmail } from './accounts.ts';
import type { Fault } from './faults.ts';
import { Faults } from './faults.ts';
import type { SeenRequest } from './http.ts';
import { createApi } from './http.ts';
import { createLimits } from './limits.ts';
import { accountRoutes } from './routes/account.ts';
import type { Service } from './service.ts';
import { Store } from './store.ts';

export { SEEDED_LOGIN } from './seed/state.ts';

export interface LocalServiceOptions {
  /** Where the accounts and uploads are kept. */
  folder: string;
  /** Rules and broadcasting programs keep addresses, so the streamer's service always has the same port. */
  port?: number;
  clock?: Clock;
}

/** Switches for tests. They have no route: nobody else reaches them. */
export interface Control {
  /** Makes calls such as "GET /api/games*" go wrong; the answer lifts it. */
  fault(pattern: string, fault: Fault): () => void;
  /** Unreachable: port and sockets closed. False opens the same port. */
  offline(on: boolean): Promise<void>;
  requests: SeenRequest[];
  /** A sign-in, for the cookie. */
  token(email: string): string;
}

export interface LocalService {
  origin: string;
  control: Control;
  stop(): Promise<void>;
}

export async function startLocalService(options: LocalServiceOptions): Promise<LocalService> {
  const clock = options.clock ?? realClock;
  const store = await Store.open(options.folder, clock.now());
  const faults = new Faults();
  const requests: SeenRequest[] = [];

  const server = createServer((request, response) => void api(request, response));
  const listen = (port: number) =>
    new Promise<void>((resolve, reject) => {
      server.once('error', reject);
      server.listen(port, '127.0.0.1', () => {
        server.off('error', reject);
        resolve();
      });
    });
  const close = () =>
    new Promise<void>((resolve) => {
      server.close(() => resolve());
      server.closeAllConnections();
    });

  await listen(options.port ?? 0);
  const { port } = server.address() as AddressInfo;
  const service: Service = {
    origin: `http://127.0.0.1:${port}`,
    clock,
    store,
    faults,
    limiter: createLimits(clock),
  };
  const api = createApi(service, accountRoutes, (request) => requests.push(request));

  return {
    origin: service.origin,
    control: {
      fault: (pattern, fault) => faults.add(pattern, fault),
      offline: (on) => (on ? close() : listen(port)),
      requests,
      token(email) {
        const account = store.state.accounts.find(sameEmail(email));
        if (!account) throw new Error(`There is no account ${email}`);
        return openSignIn(store, account, clock.now());
      },
    },
    async stop() {
      if (server.listening) await close();
      await store.settle();
    },
  };
}
