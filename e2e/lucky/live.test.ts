/*
 * Runs lucky widgets during a live session: a play started by hand, plays started by gifts, and a
 * mute. The first test also compares the page with the stream source and with the commands won.
 * Countdowns are matched by their beginning, since the seconds move on while the test looks.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { luckyDesk } from '../harness/lucky-desk.ts';
import { openLuckyPage } from '../harness/lucky-page.ts';

const ISLES = 'game-skyward-isles';
/** For waits that span a whole play. */
const LONG_MS = 60_000;

test('Play now shows here and on stream and fires once; a harsh winner rests, and the queue waits for it', async () => {
  const { screen, control, goLive, onlyEntry, openSource, won } = await luckyDesk();
  await onlyEntry('wheel', ISLES, 'tilt_island');
  const source = await openSource('wheel');
  await goLive(ISLES);
  const ui = await openLuckyPage(screen, 'wheel');
  await ui.showTestsOnOverlay();

  control.fault('PUT /api/lucky-widgets/wheel/profiles*', { delayMs: 800 });
  await ui.type('spinbutton', 'Weight value for Tilt the island', '7');
  // The weight edit's save is delayed by 800 ms, so both clicks can land while it is pending;
  // exactly one play may follow.
  await (await ui.find('button', 'Play now')).click({ count: 2 });
  await until('the preview', async () => (await ui.plays()).length === 1);
  await source.sees('Tilt the island');
  await until('the command', () => won(ISLES).length > 0, LONG_MS);
  // Matches 9:50 to 9:59, so the rest has only just begun; the later check for `9:` allows the
  // whole minute.
  await screen.sees('Resting 9:5');

  control.relay.gift('Lucky Clover');
  await screen.sees('Paused: harsh events are resting, back in 9:');
  await screen.sees('Verer Edive plays are on hold while harsh events rest');
  await screen.sees('Waiting: 1');
  // The list must have exactly one item: the gift's play is waiting and has not fired a second
  // command.
  expect(won(ISLES)).toMatchObject([{ code: 'tilt_island' }]);
  await screen.press('Clear queue');
  await screen.sees('Nobody waiting');
});

test('a new trigger counts from the next gift on, and switching off ends the plays at once', async () => {
  const { screen, control, goLive, linger } = await luckyDesk();
  await linger('cards');
  await goLive(ISLES);
  const ui = await openLuckyPage(screen, 'cards');
  await ui.click('tab', 'Triggers');
  await screen.press('Add trigger');
  await screen.page.type('dialog input[placeholder^=Search]', 'Lucky Clover');
  await (await until('the gift', () => screen.page.$('dialog button ::-p-text("Lucky Clover")'))).click();
  await screen.sees('Verer Edive uses this trigger too: one event plays both.');
  expect(await axeFindings(screen.page)).toEqual([]);
  await screen.press('Save');
  await screen.sees('Also plays Verer Edive');

  // A gift may start playing, or come before the trigger counts, instead of waiting; each look
  // therefore sends another until the queue holds one.
  await until('the plays', async () => {
    control.relay.gift('Lucky Clover');
    return /Waiting: \d/.test(await screen.text());
  });
  await ui.click('switch', 'Disable Zeriv Odedo');
  await screen.sees('Zeriv Odedo · Disabled');
  await screen.sees('Nobody waiting');
  await screen.sees('Nothing playing');

  await ui.click('radio', 'Verer Edive');
  await screen.sees('Also plays Zeriv Odedo');
});

test("a mute is told on any page, clear of the queue's buttons, and so is its end", async () => {
  const { ask, screen, goLive } = await luckyDesk();
  const { find } = await openLuckyPage(screen, 'wheel');
  await screen.page.setViewport({ width: 1100, height: 720 });
  await goLive(ISLES);
  await until('the spin', async () => (await ask('muteWheelControl', { op: 'spin', action: 'mute' })).ok);
  await screen.sees('Mute now — ');
  const [toast, skip] = await Promise.all([
    (await screen.page.waitForSelector('[data-sonner-toast]'))?.boundingBox(),
    (await find('button', 'Skip current')).boundingBox(),
  ]);
  // Compares vertical positions only: with Skip at y 600 and 40 high, a toast at y 650 passes and
  // one at y 620 fails. A missing box fails too, as the result is then not `true`.
  expect(toast && skip && (toast.y > skip.y + skip.height || toast.y + toast.height < skip.y)).toBe(true);
  await ask('muteWheelControl', { op: 'unmute' });
  await screen.sees('Mute timer finished — you can unmute');
});
