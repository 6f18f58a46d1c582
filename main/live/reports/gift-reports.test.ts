/*
 * Sends gift frames through a whole live session and checks where their units end up: in the one
 * report of a combo (records) or in the older post for each frame (frames). The reporting flag is
 * read anew on each call, so a test can switch it in the middle of a combo.
 */
import { expect, test } from 'vitest';
import { gift, liveSession } from '../testing/live-session.ts';
import type { GiftReportRecord } from './gift-report.ts';

async function reported() {
  const records: GiftReportRecord[] = [];
  const frames: string[] = [];
  const flags = { isOn: true };
  const session = liveSession({
    config: { aliases: { 5655: 'rose' }, gifts: [gift('rose'), gift('lion', { streakable: false })] },
    isEnabled: (flag) => flag === 'gifts.events-reporting' && flags.isOn,
    reportGift: (_, { giftId }) => frames.push(giftId),
    reportGiftEvent: (record) => records.push(record),
  });
  await session.connect();
  // repeatCount is the combo's running total. The event id includes repeatEnd, so that the last
  // frame differs from the one before with the same count.
  const frame = (repeatCount: number, repeatEnd = false) =>
    session.sendGift('5655', {
      repeatCount,
      repeatEnd,
      activityId: 'combo',
      eventId: `${repeatCount}${repeatEnd}`,
    });
  return { ...session, records, frames, flags, frame };
}

test('a combo is one report, from its first to its last frame', async () => {
  const { clock, frame, records, frames } = await reported();
  frame(1);
  await clock.advance(1000);
  frame(4);
  await clock.advance(1000);
  frame(9);
  frame(9, true);
  // The end frame at 2000 leaves five seconds for late frames, so the report comes at 7000 but
  // ends at 2000.
  await clock.advance(4999);
  expect(records).toEqual([]);
  await clock.advance(1);
  expect(records).toMatchObject([
    {
      sessionId: 'session-1',
      platformGiftId: '5655',
      giftId: 'rose',
      units: 9,
      value: { amount: 5, unit: 'diamonds' },
      sender: { platformId: '1', handle: 'ann', displayName: 'Ann' },
      occurredAt: '1970-01-01T00:00:00.000Z',
      endedAt: '1970-01-01T00:00:02.000Z',
    },
  ]);
  expect(frames).toEqual([]);
});

test('however the switch is turned, each unit stands in one ledger', async () => {
  const { clock, frame, sendGift, records, frames, flags } = await reported();
  flags.isOn = false;
  frame(3);
  flags.isOn = true;
  frame(5);
  flags.isOn = false;
  frame(8);
  sendGift('lion');
  await clock.advance(10_000);
  expect(frames).toEqual(['rose', 'lion']);
  // The first 3 units went out as a frame post. The report opens with the 2 new ones of frame 5
  // and takes the 3 of frame 8 although the flag is off.
  expect(records.map(({ units }) => units)).toEqual([5]);
});

test('the end of the session completes what is open; a gift without combos is complete at once', async () => {
  const { frame, sendGift, records, manager } = await reported();
  frame(2);
  sendGift('lion', { user: null });
  // The rose combo began earlier but is still open, so the lion is reported first.
  expect(records).toMatchObject([{ giftId: 'lion', units: 1, sender: null }]);
  manager.disconnect();
  expect(records[1]).toMatchObject({ giftId: 'rose', units: 2, sessionId: 'session-1' });
});
