import type { Account } from '#shared/account/account.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { LiveStatus } from '#shared/live/session.ts';
import { ok } from '#shared/result.ts';

type DeepPartial<T> = T extends readonly (infer Item)[]
  ? readonly DeepPartial<Item>[]
  : T extends object
    ? { [K in keyof T]?: DeepPartial<T[K]> }
    : T;

/** A record with only the members that the test reads. Those that are given are still type-checked. */
export const partial = <T>(members: NoInfer<DeepPartial<T>>): T => members as T;

/** The answer of a write that has nothing to return. */
export const done = ok({ success: true as const });

export const liveStatus = (status: Partial<LiveStatus> = {}): LiveStatus => ({
  state: 'disconnected',
  modAuthState: 'n/a',
  platform: 'tiktok',
  capabilities: LIVE_CAPABILITIES.tiktok,
  ...status,
});

export const account = (id: string): Account =>
  partial({ user: { id, email: `${id}@example.com` }, liveIdentities: [] });
