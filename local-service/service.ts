import type { Clock } from '#shared/clock.ts';
import type { Faults } from './faults.ts';
import type { createLimits } from './limits.ts';
import type { Store } from './store.ts';

/** What every route works with. */
export interface Service {
  /** The address under which the service is reached, without a slash at the end. */
  readonly origin: string;
  readonly clock: Clock;
  readonly store: Store;
  readonly faults: Faults;
  readonly limiter: ReturnType<typeof createLimits>;
}
