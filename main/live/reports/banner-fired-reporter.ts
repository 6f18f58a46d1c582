import type { Cancel } from '#shared/clock.ts';
import { RecentMap } from '../recent-map.ts';
import type { ReporterDependencies } from './batch-reporter.ts';

const BANNER_FIRED_BATCH_MS = 150;
const BANNER_FIRED_REPEAT_MS = 700;
const MAX_IDS = 20;
const MAX_REMEMBERED = 500;

/** Lets the cards of the banner light up when their rules fire. */
export interface BannerFiredReporter {
  note(mappingId: string): void;
  /** A new session: a service that didn't know the banner before may know it now. */
  tryAgain(): void;
}

export function createBannerFiredReporter({
  service,
  clock,
}: Pick<ReporterDependencies, 'service' | 'clock'>): BannerFiredReporter {
  const noted = new RecentMap<true>(BANNER_FIRED_REPEAT_MS - 1, MAX_REMEMBERED);
  const pending = new Set<string>();
  let cancelTimer: Cancel | null = null;
  let isDisabled = false;

  async function flush(): Promise<void> {
    cancelTimer?.();
    cancelTimer = null;
    const mappingIds = [...pending];
    pending.clear();
    const answer = await service.post('/api/banner-overlays/fired', { mappingIds });
    if (!answer.ok && (answer.code === 'NOT_FOUND' || /\b404\b/.test(answer.message))) isDisabled = true;
  }

  return {
    note(mappingId) {
      // Rules of the application's own, such as those of like goals, have no card.
      if (isDisabled || !mappingId || mappingId.includes(':')) return;
      const now = clock.now();
      noted.prune(now);
      if (noted.has(mappingId)) return;
      noted.set(mappingId, true, now);
      pending.add(mappingId);
      if (pending.size >= MAX_IDS) void flush();
      else cancelTimer ??= clock.after(BANNER_FIRED_BATCH_MS, () => void flush());
    },
    tryAgain() {
      isDisabled = false;
    },
  };
}
