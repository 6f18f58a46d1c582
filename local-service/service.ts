import type { AppBanner, AppStatus } from '#shared/app/content.ts';
import type { Clock } from '#shared/clock.ts';
import type { Catalogue } from './catalogue.ts';
import type { Faults } from './faults.ts';
import type { Flags } from './flags.ts';
import type { GiftCatalogue } from './gift-catalogue.ts';
import type { createLimits } from './limits.ts';
import type { Mails } from './mails.ts';
import type { Mods } from './mods/mods.ts';
import type { Relay } from './relay/relay.ts';
import type { Sessions } from './sessions.ts';
import type { Signatures } from './signatures.ts';
import type { Store } from './store.ts';
import type { Streams } from './streams.ts';
import type { Uploads } from './uploads.ts';

/** What every route works with. */
export interface Service {
  /** The address under which the service is reached, without a slash at the end. */
  readonly origin: string;
  /**
   * Stored records keep the service's own addresses without their beginning, which may be another one next time.
   * Other people's addresses, null and undefined stay as they are.
   */
  toPath<T extends string | null | undefined>(url: T): T;
  toUrl<T extends string | null | undefined>(path: T): T;
  readonly clock: Clock;
  readonly store: Store;
  readonly uploads: Uploads;
  readonly signatures: Signatures;
  readonly faults: Faults;
  readonly limiter: ReturnType<typeof createLimits>;
  readonly catalogue: Catalogue;
  readonly gifts: GiftCatalogue;
  readonly flags: Flags;
  readonly mails: Mails;
  readonly sessions: Sessions;
  readonly mods: Mods;
  readonly relay: Relay;
  readonly streams: Streams;
  readonly status: AppStatus;
  /** The newest version that the updater is told of. */
  readonly update: { version: string };
  /** What the team tells everybody. */
  readonly announcement: { banner: AppBanner | null };
}
