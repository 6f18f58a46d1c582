import { createServer } from 'node:http';
import type { Socket } from 'node:net';
import { loadSyllables } from '#scenes/syllables/syllables.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { seededPorts } from './catalogue.ts';
import type { Control } from './control.ts';
import { createControl } from './control.ts';
import { createService } from './create-service.ts';
import type { SeenRequest } from './http.ts';
import { createApi, recordOf } from './http.ts';
import type { Mail } from './mails.ts';
import type { LaidOutMod } from './mods/practice-library.ts';
import { PracticeLibrary } from './mods/practice-library.ts';
import { createPages } from './pages.ts';
import type { Ports } from './ports.ts';
import { freePorts, SERVICE_PORT, usualPorts } from './ports.ts';
import { PAGES, ROUTES } from './routes/all.ts';
import { streamPages } from './routes/stream-pages.ts';
import { Store } from './store.ts';
import { loadStreamWords } from './stream-words.ts';
import { upgrade } from './upgrade.ts';

export type { Control } from './control.ts';
export {
  FRESH_LOGIN,
  KEYBOARD_SHARE_CODE,
  SEEDED_LOGIN,
  SEEDED_SHARE_CODE,
  UNVERIFIED_LOGIN,
} from './seed/accounts.ts';

export interface LocalServiceOptions {
  /** Where the accounts and uploads are kept. */
  folder: string;
  /** "free": the service and every game get ports of their own, and no two runs meet. */
  ports?: 'usual' | 'free' | Ports;
  /** The build of `stream-page/`. Without it the links have their events, but no page. */
  streamPageDir?: string;
  /** A folder for the practice games, whose mods then run only while installed there. Without it they all run. */
  practiceLibrary?: string;
  /** Hears of the mod that is put into a new practice library. */
  onModLaidOut?(mod: LaidOutMod): void;
  /** False silences the practice audience. */
  practice?: boolean;
  clock?: Clock;
  /** A number from 0 up to, but not including, 1. */
  random?(): number;
  /** Hears of every mail that the service would send. */
  onMail?(mail: Mail): void;
}

export interface LocalService {
  origin: string;
  control: Control;
  stop(): Promise<void>;
}

const KEPT_REQUESTS = 10_000;

async function choosePorts(wanted: LocalServiceOptions['ports'] = 'usual'): Promise<Ports> {
  if (wanted === 'free') return freePorts([SERVICE_PORT, ...seededPorts()]);
  return wanted === 'usual' ? usualPorts : wanted;
}

export async function startLocalService(options: LocalServiceOptions): Promise<LocalService> {
  const { folder, clock = realClock, random = Math.random, practice = true } = options;
  const store = await Store.open(folder, clock.now());
  await Promise.all(
    store.state.accounts.flatMap(({ language }) => [loadStreamWords(language), loadSyllables(language)]),
  );
  const ports = await choosePorts(options.ports);
  const { service, audience } = createService({ folder, clock, random, practice, store, ports });
  const port = ports.of(SERVICE_PORT);
  if (options.onMail) service.mails.onSent = options.onMail;

  const requests: SeenRequest[] = [];
  const seen = (request: SeenRequest) => {
    requests.push(request);
    if (requests.length > KEPT_REQUESTS) requests.shift();
  };
  const api = createApi(service, ROUTES, seen);
  const pages = createPages(service, [...PAGES, ...streamPages(options.streamPageDir)], seen);
  const server = createServer((request, response) => {
    const isApi = request.url?.startsWith('/api/') && !request.url.startsWith('/api/updates/');
    void (isApi ? api : pages)(request, response);
  });
  server.on('upgrade', (request, socket, head) => {
    seen(recordOf(request, clock.now()));
    void upgrade(service, request, socket, head);
  });

  // The server forgets a connection when it becomes a web socket, and would wait for it for ever.
  const sockets = new Set<Socket>();
  server.on('connection', (socket) => {
    sockets.add(socket);
    socket.on('close', () => sockets.delete(socket));
  });

  const listen = () =>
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
      for (const socket of sockets) socket.destroy();
    });

  try {
    await listen();
  } catch (error) {
    await ports.release();
    throw error;
  }
  const { practiceLibrary, onModLaidOut } = options;
  await service.mods.start(practiceLibrary ? new PracticeLibrary(practiceLibrary, onModLaidOut) : undefined);

  return {
    origin: service.origin,
    control: createControl(service, {
      requests,
      offline: (on) => (on ? close() : listen()),
      audience,
    }),
    async stop() {
      await Promise.all([service.relay.close(), service.mods.stop()]);
      if (server.listening) await close();
      await store.settle();
      await ports.release();
    },
  };
}
