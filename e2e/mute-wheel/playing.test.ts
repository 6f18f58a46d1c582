/*
 * Runs a mute wheel in the application and on the stream pages opened from its overlay link. Both
 * tests start from wheelDesk, which stores a wheel with a known winner and hands back the link as
 * openStream. The first follows test spins, which stay in the preview until the overlay switch is
 * on and are then taken off the overlay in three ways. The second goes live, turns gifts into a
 * spin and compares the result and the timer across the application and two stream pages.
 */
import { expect, test } from 'vitest';
import type { Screen } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { heardTones } from '../harness/heard-sounds.ts';
import {
  landsOn,
  layerText,
  openMuteWheel,
  reachesPhase,
  recordToasts,
  STAGE,
  secondsIn,
} from '../harness/mute-wheel-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const ANN = { id: '1', handle: 'ann', displayName: 'Ann', avatar: null };

/** The page of a wheel whose second segment always wins. */
async function wheelDesk(seconds: number, design: string, play: { spinMs: number; gapMs: number }) {
  const [desk, broadcaster] = await Promise.all([liveDesk(), startBroadcaster()]);
  // The index doubles as the weight, so the 600 second segment gets 0 and the other one 1.
  // wheelDesk(4, ...) therefore has to land on "+4s".
  const muteSegments = [600, seconds].map((length, weight) => ({ seconds: length, weight }));
  const config = { muteSegments, triggers: [], style: { design }, play };
  const wheel = await desk.ask('updateMuteWheel', { config });
  const link = (wheel.ok && wheel.data.obsUrl) || '';
  // The wheel was saved through ask and not by the page, so the page loads again before the wheel
  // is opened.
  await desk.screen.page.reload();
  await openMuteWheel(desk.screen);
  return { ...desk, openStream: () => broadcaster.open(link) };
}

const showOnOverlay = ({ page }: Screen) => page.locator('::-p-text(Also show tests on my overlay)').click();

test('a test plays in the preview alone, or on the overlay too, until it is taken off', async () => {
  const { screen, control, openStream, goLive } = await wheelDesk(4, 'mystery-tiles', {
    spinMs: 3000,
    gapMs: 1500,
  });
  const posts = () => control.requests.filter(({ path }) => path.endsWith('/mute-wheel/live')).length;
  // At its start the application empties the page.
  const postsBefore = posts();
  const tones = await heardTones(screen.page);
  await screen.press('Test mute spin');
  expect(await landsOn(screen)).toBe('+4s');
  await reachesPhase(screen, 'timer');
  await reachesPhase(screen, 'unmuted');
  await screen.sees('Nothing on stream right now.');
  const pitches = (await tones()).map(({ hz }) => Math.round(hz));
  // One or more tones of 1250 Hz come first, then 587 and 880 once each. "1250 1250 587 880"
  // passes; "587 880" alone doesn't.
  expect(pitches.join(' ')).toMatch(/^(1250 )+587 880$/);
  expect(posts()).toBe(postsBefore);

  const stream = await openStream();
  // Call this only while the overlay switch is on, or the stream never reaches the spin. The check
  // for flipped tiles has to run before the 3000 ms spin is over.
  async function spinOnOverlay(): Promise<void> {
    await screen.press('Test mute spin');
    await reachesPhase(stream, 'spin');
    expect(await stream.page.$('[data-flipped="true"]')).toBeNull();
  }
  await showOnOverlay(screen);
  await spinOnOverlay();
  // Both pages are awaited together, so that the result on one can't pass by while the test still
  // waits for the other.
  expect(await Promise.all([landsOn(screen), landsOn(stream)])).toEqual(['+4s', '+4s']);
  expect(await layerText(stream, 'spin')).toBe(await layerText(screen, 'spin'));
  await screen.page.locator('header button[title="Back"]').click();
  await reachesPhase(stream, 'hidden');

  await openMuteWheel(screen);
  await spinOnOverlay();
  await screen.press('Reset');
  await reachesPhase(stream, 'hidden');

  const toasts = await recordToasts(screen);
  // With the request dropped the preview has to play on alone. The fault must be mended before the
  // next spinOnOverlay, which needs the stream to hear of the test.
  const mend = control.fault('POST /api/mute-wheel/live', { drop: true });
  await screen.press('Test mute spin');
  await reachesPhase(screen, 'timer');
  expect(await toasts()).toEqual([expect.stringContaining("Couldn't show the test on your overlay.")]);
  mend();

  await spinOnOverlay();
  // Going live ends the running test, just as leaving the page and "Reset" did above.
  await goLive('game-skyward-isles');
  await reachesPhase(stream, 'hidden');
  await screen.sees('Spin mute wheel');
});

test('live, a new trigger spins for a viewer; every page keeps the same time, and the strip steers it', async () => {
  const { screen, control, goLive, openStream } = await wheelDesk(120, 'classic-wheel', {
    spinMs: 8000,
    gapMs: 4000,
  });
  const { page } = screen;
  await showOnOverlay(screen);
  await goLive('game-skyward-isles');
  await screen.sees('Live · ready');

  await page.click('[data-tab="triggers"]');
  await screen.press('Add trigger');
  await page.locator('dialog button ::-p-text(Rose)').click();
  await screen.sees('Gifts per spin');
  expect(await axeFindings(page)).toEqual([]);
  await page.locator('dialog footer ::-p-text(Add trigger)').click();
  await screen.sees('Saved automatically');

  const [stream, late] = [await openStream(), await openStream()];
  control.relay.gift('Rose', { user: ANN, count: 9 });
  await reachesPhase(stream, 'spin');
  // The spin under way has to survive both: the reloaded page joins it in the middle, and clearing
  // the queue doesn't cancel it. The 8000 ms spin leaves time for this.
  await Promise.all([late.page.reload(), screen.press('Clear queue')]);
  expect(await Promise.all([landsOn(screen), landsOn(stream), landsOn(late)])).toEqual([
    '+2:00',
    '+2:00',
    '+2:00',
  ]);
  expect(await layerText(late, 'spin')).toContain('Ann');

  await screen.sees("Live · you're muted");
  await late.page.reload();
  await page.click('[data-tab="design"]');
  await page.locator('input[value="prime-time"]').click();
  await late.page.waitForSelector(`${STAGE}[data-design="prime-time"][data-phase="timer"]`);
  // Gives the largest difference in seconds between the strip and the two stream pages. Readings
  // of 118, 117 and 118 seconds give 1.
  const spread = async () => {
    const strip = page.$eval('[role="timer"]', (timer) => timer.textContent);
    const times = (await Promise.all([strip, layerText(stream, 'timer'), layerText(late, 'timer')])).map(
      secondsIn,
    );
    return Math.max(...times) - Math.min(...times);
  };
  // Polled because the three reads can fall on either side of a change of second, even when the
  // pages agree.
  await expect.poll(spread).toBe(0);

  await screen.press('Unmute now');
  await reachesPhase(stream, 'unmuted');
  await screen.sees('Live · ready');
  await reachesPhase(stream, 'hidden');
});
