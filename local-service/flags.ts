/*
 * Works out an account's feature flags from three layers: the served ones, the account's own, and
 * those ordered for everybody, where the later layer wins.
 */
import { createHash } from 'node:crypto';
import type { FLAGS } from '#shared/account/feature-flags.ts';
import type { StoredAccount } from './accounts.ts';

export type FlagValues = Record<string, boolean | string>;

/** What isn't named here has the application's default. */
const SERVED: Partial<Record<keyof typeof FLAGS, true>> = {
  'lucky.widgets': true,
  'mappings.random-events': true,
  'gifts.events-reporting': true,
  'gifts.regional-catalog': true,
  'gifts.removal-notice-on-open': true,
  'tts.via-api': true,
  'minecraft.local-server-v2': true,
  'minecraft.remote-minigames': true,
  'live.relay-resume': true,
};

export class Flags {
  private ordered: FlagValues = {};

  /**
   * Adds to earlier orders; only a name that is ordered again is replaced.
   */
  order(values: FlagValues): void {
    this.ordered = { ...this.ordered, ...values };
  }

  of(account: StoredAccount): { flags: FlagValues; revision: string } {
    const flags: FlagValues = { ...SERVED, ...account.flags, ...this.ordered };
    // Changes whenever a value does. It is taken from the JSON text, so the order of the keys
    // counts too.
    const revision = createHash('sha256').update(JSON.stringify(flags)).digest('hex').slice(0, 16);
    return { flags, revision };
  }
}
