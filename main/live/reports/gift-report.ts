import type { LivePlatform } from '#shared/live/platforms.ts';

/** One gift with all its units: a whole combo, or a single one. */
export type GiftReportRecord = {
  /** Where the record belongs; not sent. */
  sessionId: string;
  /** Stays the same when the record is sent again, so that the service counts it once. */
  clientEventId: string;
  platform: LivePlatform;
  platformGiftId: string | number;
  giftId: string;
  giftName: string | null;
  units: number;
  /** Of one unit; null when there is none. */
  value: { amount: number; unit: string } | null;
  sender: { platformId: string | null; handle: string | null; displayName: string | null } | null;
  occurredAt: string;
  endedAt: string | null;
};
