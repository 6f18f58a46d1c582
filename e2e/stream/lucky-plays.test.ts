/*
 * Follows lucky plays through the whole chain: a gift or a command in the app starts one, the
 * source page shows it, and the winner's command arrives in the game. `onlyEntry` leaves a single
 * entry, so the winner is known beforehand, and `won` lists what reached a game. Delays and faults
 * hold a play or its set-up back long enough for the tests to step in between.
 */
import { assert, expect, test } from 'vitest';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { until } from '../harness/app.ts';
import { luckyDesk } from '../harness/lucky-desk.ts';

const ISLES = 'game-skyward-isles';
const SWAMP = 'game-moss-and-mire';
const NOOR = { id: '77', handle: 'noor', displayName: 'Noor', avatar: null };
/** For waits that span a whole play, or a retry. */
const LONG_MS = 60_000;

test('a gift turns the wheel on stream; after a game switch only the new game’s winner runs', async () => {
  const { ask, control, goLive, hasConfig, linger, onlyEntry, openSource, screen, widget, won } =
    await luckyDesk();
  await linger('wheel');
  // The delay of a minute keeps the storm from running before the game is switched.
  await onlyEntry('wheel', ISLES, 'storm', { label: 'Big storm', delayMs: 60_000 });
  await onlyEntry('wheel', SWAMP, 'mist', { label: 'Thick mist' });
  const source = await openSource('wheel');
  // The gift has to find a connected page, or there would be nothing to see.
  await until('the source', async () => (await widget('wheel')).source.connected);
  await goLive(ISLES);
  await until('the set-up', hasConfig, LONG_MS);
  // Left unawaited, so that the listener is in place before the gift. Subscribing afterwards could
  // miss the line.
  const line = screen.page.evaluate(
    () =>
      new Promise((resolve) =>
        window.api.onLiveEventLog(({ label }) => label.startsWith('Verer Edive') && resolve(label)),
      ),
  );

  control.relay.gift('Lucky Clover', { user: NOOR });
  await source.sees('Spun by Noor');
  await source.sees('Big storm');
  // The switch comes while the first winner is on show. The page must then name the new game's
  // winner, and the log line must still credit the same viewer and gift.
  await ask('switchLiveGame', { gameId: SWAMP });
  await source.sees('Thick mist');
  expect(await line).toBe('Verer Edive → Thick mist (Noor, Lucky Clover)');
  await until('the end of the play', async () => (await source.stages()) === 0, LONG_MS);
  const { at: ranAt } = await until('the winner in the game', () => won(SWAMP)[0]);
  // Joining both games' lists proves two things at once: the mist ran a single time, and the storm
  // did not run at all, since one more item would break the match.
  expect([ISLES, SWAMP].flatMap(won)).toMatchObject([{ code: 'mist' }]);

  const post = control.requests.findLast(({ path }) => path.endsWith('/wheel/play'));
  assert(post);
  // The winner must not run as soon as the play is posted. With a `landMs` of 8,000, for example,
  // it has to arrive more than 2,000 ms after the post.
  const { landMs } = (post.body as LuckyPlayMessage).timeline;
  // A slow post arrives later than the application reckons; the exact times are the unit tests' affair.
  expect(ranAt - post.at).toBeGreaterThan(landMs / 4);
});

test('Play now takes what was saved just before it, also with a slow service, and Skip ends it', async () => {
  const { ask, control, goLive, linger, onlyEntry, openSource, widget, won } = await luckyDesk();
  await linger('cards');
  const source = await openSource('cards');
  // Read first so that the update below can send the whole style back with just the design
  // changed.
  const { style } = await widget('cards');
  await goLive(ISLES);
  // Slows the reading of the set-up, so that Play now is asked for while the two saves below may
  // not have been loaded yet. The play must still carry both the new entry and the new design.
  control.fault('GET /api/lucky-widgets/live-config', { delayMs: 500 });
  // The long delay keeps the winner waiting, so Skip arrives before it has run.
  await onlyEntry('cards', ISLES, 'set_time', { label: 'Midnight', delayMs: 60_000 });
  await ask('updateLuckyWidget', { kind: 'cards', style: { ...style, design: 'topcard' } });
  expect(await ask('luckyPlayNow', { kind: 'cards', gameId: ISLES })).toMatchObject({
    data: { status: 'playing' },
  });
  await source.page.waitForSelector('[data-design=topcard]');
  const state = () => ask('getLuckyQueueState', { kind: 'cards' });
  expect(await state()).toMatchObject({ data: { inFlight: { label: 'Midnight', source: 'streamer' } } });

  await ask('luckySkipCurrent', { kind: 'cards' });
  expect(await state()).toMatchObject({ data: { state: 'idle' } });
  await until('the empty page', async () => (await source.stages()) === 0);
  expect(won(ISLES)).toEqual([]);
  // As a game id, two dots would climb a path they were put into, so the request has to be
  // refused.
  expect(await ask('deleteLuckyProfile', { kind: 'cards', gameId: '..' })).toMatchObject({
    code: 'VALIDATION_ERROR',
    message: 'Unknown Vizar kind.',
  });
});

test('going live works without the set-up, and the cards start by themselves once it loads', async () => {
  const { control, goLive, hasConfig, onlyEntry, won } = await luckyDesk();
  await onlyEntry('cards', ISLES, 'set_time');
  // Set before going live, so that the first loading of the set-up fails while going live itself
  // must still succeed.
  const lift = control.fault('GET /api/lucky-widgets/live-config', { code: 'DB_ERROR' });
  expect(await goLive(ISLES)).toMatchObject({ ok: true });
  expect(await hasConfig()).toBe(false);
  lift();
  // Nothing is pressed or asked for after the fault is lifted: the application has to try again by
  // itself.
  await until('the retry', hasConfig, LONG_MS);
  control.relay.gift('Card Trick');
  await until('the winner in the game', () => won(ISLES).some(({ code }) => code === 'set_time'), LONG_MS);
});
