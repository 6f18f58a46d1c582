/*
 * Makes up viewers and gift frames from plain numbers, so that a measurement can tell its gifts
 * apart by the number it gave them.
 */
import type { LiveGiftPayload } from '#shared/live/events.ts';

/**
 * `viewer(7)` has the id "7000000007" and the display name "Viewer 7", from which a test can read
 * the 7 back.
 */
export const viewer = (n: number) => ({
  id: `${7_000_000_000 + n}`,
  handle: `viewer${n}`,
  displayName: `Viewer ${n}`,
  avatar: `https://pictures.example/${n}.webp`,
});

/** The text of a relay frame with a single gift. */
export function giftFrame(sequence: number, giftId: string, user: LiveGiftPayload['user']): string {
  const payload: LiveGiftPayload = {
    giftId,
    giftName: `Gift ${giftId}`,
    giftType: 1,
    repeatCount: 1,
    repeatEnd: true,
    value: { amount: 5, unit: 'diamonds' },
    giftImageUrl: `https://pictures.example/gifts/${giftId}.webp`,
    user,
    activityId: `activity-${sequence}`,
    eventId: `event-${sequence}`,
  };
  return JSON.stringify({ protocolVersion: 1, type: 'event', event: 'gift', payload, sequence });
}
