import type { Clock } from '#shared/clock.ts';
import type { Catalogue } from './catalogue.ts';
import type { Faults } from './faults.ts';
import type { Flags } from './flags.ts';
import type { createLimits } from './limits.ts';
import type { Mods } from './mods/mods.ts';
import type { Relay } from './relay/relay.ts';
import type { Sessions } from './sessions.ts';
import type { Store } from './store.ts';

export interface AppStatus {
  maintenance: { active: boolean; startedAt: string | null; until: string | null; message: string | null };
  minDesktopVersion: string;
}

/** What every route works with. */
export interface Service {
  /** The address under which the service is reached, without a slash at the end. */
  readonly origin: string;
  readonly clock: Clock;
  readonly store: Store;
  readonly faults: Faults;
  readonly limiter: ReturnType<typeof createLimits>;
  readonly catalogue: Catalogue;
  readonly flags: Flags;
  readonly sessions: Sessions;
  readonly mods: Mods;
  readonly relay: Relay;
  readonly status: AppStatus;
}
