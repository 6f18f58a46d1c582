import type { AppBanner, AppStatus } from '#shared/app/content.ts';
import type { StoredAccount } from './accounts.ts';
import { openSignIn, sameEmail } from './accounts.ts';
import type { GameRelease } from './catalogue.ts';
import type { Fault } from './faults.ts';
import type { FlagValues } from './flags.ts';
import type { SeenRequest } from './http.ts';
import type { Mail } from './mails.ts';
import type { ModControl } from './mods/mods.ts';
import type { GiftOptions } from './relay/gift-frames.ts';
import { giftFrames } from './relay/gift-frames.ts';
import type { RelayEvent } from './relay/stream.ts';
import { addMessage } from './routes/support.ts';
import type { Service } from './service.ts';
import type { StreamingSession } from './sessions.ts';

type Ending = { message: string; retryable: boolean };

/** Switches for tests. They have no route: nobody else reaches them. */
export interface Control {
  /** Makes calls such as "GET /api/games*" or "/ws/live" go wrong; the returned function lifts it. */
  fault(pattern: string, fault: Fault): () => void;
  /** Unreachable: port and sockets closed. False opens the same port. */
  offline(on: boolean): Promise<void>;
  /** What was asked, refused calls included. */
  readonly requests: SeenRequest[];
  readonly mails: readonly Mail[];
  /** Streaming sessions that were started and not stopped. */
  readonly openSessions: StreamingSession[];
  /** A sign-in, for the cookie. */
  token(email: string): string;
  edit(email: string, change: (account: StoredAccount) => void): void;
  flags(values: FlagValues): void;
  status(change: { maintenance?: Partial<AppStatus['maintenance']>; minDesktopVersion?: string }): void;
  /** The newest version for the updater. */
  release(version: string): void;
  /** A newer mod, map or Minecraft version of a game. */
  publish(gameId: string, release: GameRelease): void;
  banner(banner: AppBanner | null): void;
  /** Somebody at the support desk. */
  ticket(id: string): { reply(text: string): void; close(): void };
  readonly relay: {
    /** One gift by its name in the catalogue, or a combo. */
    gift(name: string, options?: GiftOptions): void;
    send(event: RelayEvent, payload: unknown): void;
    audience(on: boolean): void;
    cut(): void;
    /** These three wait for the next connection when there is none: they come before it is ready. */
    silence(): void;
    end(ending: Ending): void;
    fatal(ending: Ending): void;
  };
  mod(gameId: string): ModControl;
}

export interface Switches {
  requests: SeenRequest[];
  offline(on: boolean): Promise<void>;
  audience(on: boolean): void;
}

export function createControl(service: Service, { requests, offline, audience }: Switches): Control {
  const { store, relay, status } = service;
  const accountOf = (email: string) => {
    const account = store.state.accounts.find(sameEmail(email));
    if (!account) throw new Error(`There is no account ${email}`);
    return account;
  };
  return {
    fault: (pattern, fault) => service.faults.add(pattern, fault),
    offline,
    requests,
    mails: service.mails.sent,
    get openSessions() {
      return service.sessions.open;
    },
    token: (email) => openSignIn(store, accountOf(email), service.clock.now(), true),
    edit(email, change) {
      change(accountOf(email));
      store.changed();
    },
    flags: (values) => service.flags.order(values),
    status({ maintenance, minDesktopVersion = status.minDesktopVersion }) {
      Object.assign(status.maintenance, maintenance);
      status.minDesktopVersion = minDesktopVersion;
    },
    release(version) {
      service.update.version = version;
    },
    publish: service.catalogue.publish,
    banner(banner) {
      service.announcement.banner = banner;
    },
    ticket(id) {
      const found = store.state.accounts.flatMap(({ tickets }) => tickets).find((ticket) => ticket.id === id);
      if (!found) throw new Error(`There is no ticket ${id}`);
      return {
        reply: (body) => void addMessage(service, found, { authorKind: 'agent', authorName: 'Ida', body }),
        close() {
          addMessage(service, found, { authorKind: 'system', body: 'This ticket was closed.' });
          found.status = 'closed';
        },
      };
    },
    relay: {
      gift(name, options) {
        const gift = service.gifts.all.find(
          (candidate) => candidate.platform === 'tiktok' && candidate.name === name,
        );
        if (!gift) throw new Error(`There is no gift ${name}`);
        for (const payload of giftFrames(gift, options)) relay.send('gift', payload);
      },
      send: (event, payload) => relay.send(event, payload),
      audience,
      cut: () => relay.cut(),
      silence: () => relay.order({ type: 'silence' }),
      end: (ending) => relay.order({ type: 'ended', ...ending }),
      fatal: (ending) => relay.order({ type: 'fatal', ...ending }),
    },
    mod: (gameId) => service.mods.control(gameId),
  };
}
