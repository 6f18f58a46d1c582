/*
 * Exercises the set-up, the records and Play now together on a simulated desk. `troubles` delays
 * or fails single service answers, and the clock moves only when a test advances it, so the order
 * of overlapping requests is fixed. `luckyDesk` begins disconnected, where plays are tests, and
 * `liveLuckyDesk` begins live on `GAME`. The expectations look at what was posted to the overlay,
 * sent to the game or written to the activity log.
 */
import { expect, test } from 'vitest';
import { luckyProfileSchema } from '#shared/lucky/records-schema.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import { fail, ok } from '#shared/result.ts';
import { GAME } from '../../live/testing/live-session.ts';
import {
  entry,
  FIRE_MS,
  liveLuckyDesk,
  luckyDesk,
  OTHER_GAME,
  TIMED_OUT,
  TURN_MS,
} from '../testing/lucky-desk.ts';

test('Play now on the live game waits for the last saves to reach the session', async () => {
  const { records, troubles, playNow, clock, posted } = await liveLuckyDesk({ entries: [entry('wipe')] });
  troubles.set('live-config', { afterMs: 3000 }).set('wheel', { afterMs: 500 });
  const entries = [entry('tornado')];
  await records.saveProfile(
    luckyProfileSchema.parse({ kind: 'wheel', gameId: GAME, enabled: true, entries }),
  );
  // Neither this save nor the play is awaited, so they overlap. The write takes 500 ms and a
  // reload 3000 ms, which together make the 3500 ms that the clock advances.
  void records.updateWidget('wheel', { style: { ...DEFAULT_LUCKY_STYLE.wheel, design: 'reel' } });
  void playNow('wheel', GAME, true);
  await clock.advance(3500);
  // `wipe` here would mean a stale profile, and another design a stale widget.
  expect(posted).toMatchObject([
    { winnerId: 'tornado', design: 'reel', attribution: { source: 'streamer' } },
  ]);
});

// The session keeps its old configuration with `wipe`, since the reload never succeeds. The play
// must therefore pick from the profile it read from the service itself.
test('an entry removed before Play now never wins, also when the reload times out', async () => {
  const { records, troubles, playNow, clock, posted } = await liveLuckyDesk({ entries: [entry('wipe')] });
  troubles.set('live-config', TIMED_OUT);
  await records.saveProfile(
    luckyProfileSchema.parse({ kind: 'wheel', gameId: GAME, enabled: true, entries: [entry('tornado')] }),
  );
  void playNow('wheel', GAME, true);
  await clock.advance(4500);
  expect(posted).toMatchObject([{ winnerId: 'tornado' }]);
});

// The mod's refusal comes only when the command fires, so the play is first reported as playing
// and the failure shows up in the activity log after `FIRE_MS`.
test('a test plays one at a time, without a rest, and tells when the game refuses it', async () => {
  const sendTestCommand = async () => fail('MOD_UNREACHABLE', 'no mod');
  const { playNow, clock, pushes, playLines, state } = luckyDesk({
    entries: [entry('wipe', { label: 'Wipe' })],
    sendTestCommand,
  });
  expect(await playNow('wheel', GAME, true)).toEqual({ status: 'playing' });
  // The other kind is refused as well, because both share one stage.
  expect(await playNow('cards', GAME, true)).toEqual({ status: 'skipped', reason: 'queue_busy' });
  await clock.advance(FIRE_MS);
  expect(pushes('LUCKY_MANUAL_PLAY')).toMatchObject([{ kind: 'wheel', message: { attribution: null } }]);
  expect(playLines()).toEqual(['Verer Edive → Wipe (test)', 'Mod rejected wipe: MOD_UNREACHABLE']);
  // `getQueueState` leaves the key out when nothing rests, hence undefined and not an empty list.
  expect(state().resting).toBeUndefined();
});

// Covers both ways to an animation: `fireEvent` false on the live game, and a game other than the
// live one.
test('on another game, or when asked to, Play now only animates', async () => {
  const { playNow, clock, sent, playLines } = await liveLuckyDesk();
  expect(await playNow('wheel', GAME, false)).toEqual({ status: 'playing', animationOnly: true });
  // `ahead` counts the play on stage too: the first of these waits behind one play, the second
  // behind two.
  for (const ahead of [1, 2]) {
    expect(await playNow('wheel', OTHER_GAME, true)).toEqual({
      status: 'queued',
      ahead,
      animationOnly: true,
    });
  }
  await clock.advance(3 * TURN_MS);
  // Three turns are enough for all three plays to run, so an empty list means that none of them
  // fired.
  expect(sent).toEqual([]);
  expect(playLines()[0]).toBe('Verer Edive → Tornado (mira, animation only)');
});

// A game without a profile gets as far as the orchestrator, which finds nothing to pick. A failed
// read of the commands stops earlier, in `playNow`.
test('Play now says why it was skipped', async () => {
  const { playNow, troubles, flag } = luckyDesk();
  expect(await playNow('wheel', 'game-without-profile', true)).toEqual({
    status: 'skipped',
    reason: 'no_eligible',
  });
  troubles.set('commands', { answer: fail('DB_ERROR', '') });
  expect(await playNow('wheel', GAME, true)).toEqual({ status: 'skipped', reason: 'refused' });
  troubles.clear();
  // The trouble is cleared first, so this refusal can only come from the flag.
  flag.isOn = false;
  expect(await playNow('wheel', GAME, true)).toEqual({ status: 'skipped', reason: 'refused' });
});

// Commands are read only outside live mode, so the delay keeps the first round busy while the
// session connects. The second round finds the mode `live`, skips that read and sends a single
// real command.
test('going live while Play now still reads makes it a real play', async () => {
  const { playNow, troubles, connect, clock, sent } = luckyDesk();
  troubles.set('commands', { afterMs: 1000 });
  void playNow('wheel', GAME, true);
  await connect();
  await clock.advance(1000 + FIRE_MS);
  expect(sent).toHaveLength(1);
});

// The reload starts at 0 ms and would arrive at 1000 ms. The wheel is switched off at 900 ms, and
// the gifts come at 1100 ms, after the old answer is due.
test('a reload under way cannot undo the switch, and a refused switch changes nothing', async () => {
  const { loader, records, troubles, clock, gift, posted } = await liveLuckyDesk();
  troubles.set('live-config', { afterMs: 1000 }).set('cards', { answer: fail('DB_ERROR', '') });
  void loader.refresh();
  await clock.advance(900);
  await records.updateWidget('wheel', { enabled: false });
  await records.updateWidget('cards', { enabled: false });
  await clock.advance(200);
  gift('wheel');
  gift('cards');
  await clock.advance(0);
  // Only cards still plays: its switch was refused by the service, so the session was never told
  // to turn it off.
  expect(posted).toMatchObject([{ kind: 'cards' }]);
});

// Entries and profiles that can't be read are dropped one by one, without losing the rest. Numbers
// out of range are pulled to the nearest limit: weight 900 becomes 100 and a delay of -5 becomes
// 0.
test('the live configuration is mended on arrival', async () => {
  const { loader, troubles } = luckyDesk();
  const entries = [null, { id: 'x', type: 'dance' }, entry('rain', { weight: 900, delayMs: -5 })];
  const profiles = [{ kind: 'dice' }, { kind: 'wheel', gameId: GAME, enabled: true, entries }];
  troubles.set('live-config', { answer: ok({ widgets: [{ kind: 'wheel' }], profiles }) });
  // `toMatchObject` also compares the length of arrays, so a single profile with a single entry
  // proves that the others are gone.
  expect(await loader.load()).toMatchObject({
    widgets: [{ enabled: false, style: DEFAULT_LUCKY_STYLE.wheel }],
    profiles: [{ entries: [{ id: 'rain', weight: 100, recurrence: 1, delayMs: 0, commandParams: {} }] }],
    triggers: [],
  });
});
