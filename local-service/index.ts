import { createServer } from 'node:http';
import type { Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import { buildCatalogue, seededPorts } from './catalogue.ts';
import type { Control } from './control.ts';
import { createControl } from './control.ts';
import { Faults } from './faults.ts';
import { Flags } from './flags.ts';
import { buildGifts } from './gift-catalogue.ts';
import type { SeenRequest } from './http.ts';
import { createApi } from './http.ts';
import { createLimits } from './limits.ts';
import { Mails } from './mails.ts';
import { Mods } from './mods/mods.ts';
import { outsidePages } from './outside/sources.ts';
import { createPages } from './pages.ts';
import { freePorts, SERVICE_PORT, usualPorts } from './ports.ts';
import { createPractice } from './practice.ts';
import { Relay } from './relay/relay.ts';
import { accountRoutes } from './routes/account.ts';
import { catalogueRoutes } from './routes/catalogue.ts';
import { filePages } from './routes/files.ts';
import { legalRoutes } from './routes/legal.ts';
import { legalPages } from './routes/legal-pages.ts';
import { mappingRoutes } from './routes/mappings.ts';
import { newsRoutes, updatePages } from './routes/news.ts';
import { overlayRoutes } from './routes/overlays.ts';
import { playPages, playRoutes } from './routes/play.ts';
import { profileRoutes } from './routes/profile.ts';
import { sessionRoutes } from './routes/sessions.ts';
import { settingRoutes } from './routes/settings.ts';
import { shareRoutes } from './routes/shares.ts';
import { soundRoutes } from './routes/sounds.ts';
import { speechRoutes } from './routes/speech.ts';
import { supportRoutes } from './routes/support.ts';
import { telemetryRoutes } from './routes/telemetry.ts';
import { webhookRoutes } from './routes/webhooks.ts';
import { CURRENT_VERSION } from './seed/changelogs.ts';
import type { Service } from './service.ts';
import { Sessions } from './sessions.ts';
import { createSignatures } from './signatures.ts';
import { Store } from './store.ts';
import { Streams } from './streams.ts';
import { upgrade } from './upgrade.ts';
import { Uploads } from './uploads.ts';

export type { Control } from './control.ts';
export { FRESH_LOGIN, SEEDED_LOGIN, SEEDED_SHARE_CODE, UNVERIFIED_LOGIN } from './seed/accounts.ts';

export interface LocalServiceOptions {
  /** Where the accounts and uploads are kept. */
  folder: string;
  /** "free": the service and every game get ports of their own, and no two runs meet. */
  ports?: 'usual' | 'free';
  /** False silences the practice audience. */
  practice?: boolean;
  clock?: Clock;
  /** A number from 0 up to, but not including, 1. */
  random?(): number;
}

export interface LocalService {
  origin: string;
  control: Control;
  stop(): Promise<void>;
}

const KEPT_REQUESTS = 10_000;

const ROUTES = [
  ...accountRoutes,
  ...catalogueRoutes,
  ...legalRoutes,
  ...mappingRoutes,
  ...newsRoutes,
  ...overlayRoutes,
  ...playRoutes,
  ...profileRoutes,
  ...sessionRoutes,
  ...settingRoutes,
  ...shareRoutes,
  ...soundRoutes,
  ...speechRoutes,
  ...supportRoutes,
  ...telemetryRoutes,
  ...webhookRoutes,
];

const PAGES = [...filePages, ...legalPages, ...outsidePages, ...playPages, ...updatePages];

export async function startLocalService(options: LocalServiceOptions): Promise<LocalService> {
  const { folder, clock = realClock, random = Math.random, practice = true } = options;
  const store = await Store.open(folder, clock.now());
  const ports = options.ports === 'free' ? await freePorts([SERVICE_PORT, ...seededPorts()]) : usualPorts;
  const port = ports.of(SERVICE_PORT);
  const sessions = new Sessions();
  const flags = new Flags();
  const accountOf = (id: string) => store.state.accounts.find((account) => account.user.id === id);

  const origin = `http://127.0.0.1:${port}`;
  const { firstStart } = store.state;
  const webhookKey = process.env.BRELLIN_WEBHOOK_KEY;
  const catalogue = buildCatalogue({ ports, origin, firstStart, webhookKey });
  const gifts = buildGifts((path) => `${origin}${path}`);
  const audience = createPractice({ clock, random, store, gifts, on: practice });
  const service: Service = {
    origin,
    toPath: (url) => (url?.startsWith(`${origin}/`) ? url.slice(origin.length) : url) as typeof url,
    toUrl: (path) => (path?.startsWith('/') ? `${origin}${path}` : path) as typeof path,
    clock,
    store,
    uploads: new Uploads(folder),
    signatures: createSignatures(clock),
    faults: new Faults(),
    limiter: createLimits(clock),
    catalogue,
    gifts,
    flags,
    mails: new Mails(folder, clock),
    sessions,
    mods: new Mods(catalogue, clock),
    relay: new Relay({
      clock,
      session: (id) => sessions.open.find((session) => session.id === id),
      isAnybodyComing: () => sessions.open.length > 0,
      mayResume(session) {
        const account = accountOf(session.accountId);
        return account !== undefined && flags.of(account).flags['live.relay-resume'] === true;
      },
      onBegin: audience.begin,
    }),
    status: {
      maintenance: { active: false, startedAt: null, until: null, message: null },
      minDesktopVersion: '1.0.0',
    },
    streams: new Streams(),
    update: { version: CURRENT_VERSION },
  };

  const requests: SeenRequest[] = [];
  const api = createApi(service, ROUTES, (request) => {
    requests.push(request);
    if (requests.length > KEPT_REQUESTS) requests.shift();
  });
  const pages = createPages(service, PAGES);
  const server = createServer((request, response) => {
    const isApi = request.url?.startsWith('/api/') && !request.url.startsWith('/api/updates/');
    void (isApi ? api : pages)(request, response);
  });
  server.on('upgrade', (request, socket, head) => void upgrade(service, request, socket, head));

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
      server.closeAllConnections();
      service.relay.cut();
    });

  try {
    await listen();
  } catch (error) {
    await ports.release();
    throw error;
  }
  await service.mods.start();

  return {
    origin: service.origin,
    control: createControl(service, {
      requests,
      offline: (on) => (on ? close() : listen()),
      audience: audience.audience,
    }),
    async stop() {
      await Promise.all([service.relay.close(), service.mods.stop()]);
      if (server.listening) await close();
      await store.settle();
      await ports.release();
    },
  };
}
