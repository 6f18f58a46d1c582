/*
 * Builds the parts of the running service in the order in which they need each other. The origin
 * comes first, because the gift pictures and the game catalogue are given it; the gifts then go
 * into the practice audience, whose `begin` is handed to the relay. The relay reaches the
 * sessions, accounts and flags through callbacks, so it sees them as they are when it asks, not as
 * they were at the start.
 */
import type { Clock } from '#shared/clock.ts';
import { buildCatalogue } from './catalogue.ts';
import { Faults } from './faults.ts';
import { Flags } from './flags.ts';
import { buildGifts } from './gift-catalogue.ts';
import { createLimits } from './limits.ts';
import { Mails } from './mails.ts';
import { Mods } from './mods/mods.ts';
import type { Ports } from './ports.ts';
import { SERVICE_PORT } from './ports.ts';
import { createPractice } from './practice.ts';
import { Relay } from './relay/relay.ts';
import { CURRENT_VERSION } from './seed/changelogs.ts';
import { TEAM_BANNER } from './seed/news.ts';
import type { Service } from './service.ts';
import { Sessions } from './sessions.ts';
import { createSignatures } from './signatures.ts';
import type { Store } from './store.ts';
import { Streams } from './streams.ts';
import { Uploads } from './uploads.ts';

interface Surroundings {
  folder: string;
  clock: Clock;
  random(): number;
  practice: boolean;
  store: Store;
  ports: Ports;
}

/** Joins the parts that the routes work with; the audience can be switched on and off. */
export function createService({ folder, clock, random, practice, store, ports }: Surroundings): {
  service: Service;
  audience(on: boolean): void;
} {
  const origin = `http://127.0.0.1:${ports.of(SERVICE_PORT)}`;
  const sessions = new Sessions();
  const flags = new Flags();
  const gifts = buildGifts((path) => `${origin}${path}`);
  const { firstStart } = store.state;
  const catalogue = buildCatalogue({
    ports,
    origin,
    firstStart,
    webhookKey: process.env.BRELLIN_WEBHOOK_KEY,
  });
  const { begin, audience } = createPractice({ clock, random, store, gifts, on: practice });
  const relay = new Relay({
    clock,
    session: (id) => sessions.open.find((session) => session.id === id),
    isAnybodyComing: () => sessions.open.length > 0,
    // An account that is no longer stored may not resume. The comparison with `true` is strict
    // because flag values can also be strings: "true" as text doesn't count.
    mayResume({ accountId }) {
      const account = store.state.accounts.find(({ user }) => user.id === accountId);
      return account !== undefined && flags.of(account).flags['live.relay-resume'] === true;
    },
    onBegin: begin,
  });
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
    relay,
    streams: new Streams(clock),
    status: {
      maintenance: { active: false, startedAt: null, until: null, message: null },
      minDesktopVersion: '1.0.0',
    },
    update: { version: CURRENT_VERSION },
    announcement: { banner: TEAM_BANNER },
  };
  return { service, audience };
}
