import { randomUUID } from 'node:crypto';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { StoredAccount } from './accounts.ts';
import { notFound } from './errors.ts';

export interface StreamingSession {
  id: string;
  accountId: string;
  gameId: string | null;
  platform: LivePlatform;
  deviceId: string;
  status: 'starting' | 'active' | 'stopped';
  /** When its connection to the relay last gave a sign of life. */
  heardAt?: number;
  /** The ledger, by the id of each report: the application sends a batch again when an answer got lost. */
  reported: Map<string, { units: number; amount: number }>;
}

const STOPPED_KEPT = 50;

/** Streaming sessions live as long as the service: a stream doesn't outlast a restart of everything. */
export class Sessions {
  private all: StreamingSession[] = [];

  get open(): StreamingSession[] {
    return this.all.filter((session) => session.status !== 'stopped');
  }

  start(
    account: StoredAccount,
    wanted: Pick<StreamingSession, 'gameId' | 'platform' | 'deviceId'>,
  ): StreamingSession {
    const session: StreamingSession = {
      ...wanted,
      id: randomUUID(),
      accountId: account.user.id,
      status: 'starting',
      reported: new Map(),
    };
    const stopped = this.all.filter((other) => other.status === 'stopped').slice(-STOPPED_KEPT);
    this.all = [...stopped, ...this.open, session];
    return session;
  }

  of(account: StoredAccount, id: string | undefined): StreamingSession {
    const own = (session: StreamingSession) => session.id === id && session.accountId === account.user.id;
    return this.all.find(own) ?? notFound('This streaming session');
  }
}
