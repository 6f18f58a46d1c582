/*
 * Edits the Mute Wheel in the running app and follows the edits to the stream page and the stored
 * account. The first test starts without a wheel and goes through link, look, segments, test spin
 * and restart in one run, so later steps rely on earlier ones. The second withholds or refuses
 * requests and leaves the page in between, to show that typed values are kept until a save
 * succeeds.
 */
import { expect, test } from 'vitest';
import type { Control } from '#local-service/index.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { StoredMuteWheel } from '#local-service/records.ts';
import type { Screen } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { clipboard } from '../harness/clipboard.ts';
import { layerText, openMuteWheel, reachesPhase, recordToasts } from '../harness/mute-wheel-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';
import { startAppOnLine } from '../harness/slow-proxy.ts';
import { startBroadcaster } from '../harness/stream-page.ts';

const SWITCH = '[aria-label="Mute Wheel on"]';
/**
 * Rows count from 1, as `nth-child` does, and mean a position, not a certain segment: after a move
 * the same row names another one.
 */
const field = (row: number, name: string) =>
  `ol[aria-label="Mute wheel"] > :nth-child(${row}) [aria-label="${name}"]`;

const openTab = ({ page }: Screen, id: string) => page.locator(`[data-tab="${id}"]`).click();
/**
 * Reads the live property, because the `value` attribute need not follow what was typed.
 */
const shownIn = ({ page }: Screen, selector: string) =>
  page.$eval(selector, (input) => Reflect.get(input, 'value'));

async function retype({ page }: Screen, selector: string, text: string): Promise<void> {
  // The triple click selects the old text for Backspace to delete; without it the new text would
  // be added to the old.
  await page.locator(selector).click({ count: 3 });
  await page.keyboard.press('Backspace');
  await page.keyboard.type(text);
}

function storedWheel(control: Control): StoredMuteWheel | null {
  let wheel = null;
  control.edit(SEEDED_LOGIN.email, (account) => {
    wheel = account.muteWheel;
  });
  return wheel;
}

test('the first copy makes the wheel; edits reach the stream and outlast a restart; a new link ends the old one', async () => {
  const [desk, broadcaster] = await Promise.all([liveDesk(), startBroadcaster()]);
  const { screen, control } = desk;
  const { page } = screen;
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.muteWheel = null;
  });
  // The page may already have loaded the seeded wheel; the reload makes it start from the emptied
  // account.
  await page.reload();
  await openMuteWheel(screen);
  await screen.sees('Triggers on TikTok: 0');
  await screen.press('Copy link');
  await screen.sees('Link copied.');
  const link = await clipboard(screen);
  // The last part of the link must not stand anywhere in the page's markup, even right after it
  // was copied.
  expect(await page.content()).not.toContain(link.split('/').at(-1));
  expect(await axeFindings(page)).toEqual([]);
  await page.keyboard.press('Escape');

  const stream = await broadcaster.open(link);
  await page.click(SWITCH);
  await page.locator('input[value="orbit"]').click();
  await page.locator('::-p-text(Neon Arcade)').click();
  await retype(screen, '::-p-aria([name="Mute wheel title"][role="textbox"])', 'Stay quiet');
  const titled = () =>
    page.$$eval(
      '[data-motion="frozen"]',
      (all) => all.filter((one) => one.textContent.includes('Stay quiet')).length,
    );
  await expect.poll(titled).toBe(10);
  await stream.page.waitForSelector('[data-design="orbit"][data-finish="neon"]');
  expect(await axeFindings(page)).toEqual([]);

  await openTab(screen, 'wheels');
  await retype(screen, field(1, 'Shown as'), 'Stay quiet');
  await retype(screen, field(1, 'Seconds'), '5');
  await page.focus(field(1, 'Move down'));
  for (let press = 0; press < 6; press++) await page.keyboard.press('Enter');
  // Five presses bring row 1 to row 6; the sixth has nowhere to go, and the button must still hold
  // the focus.
  expect(await page.$(`${field(6, 'Move down')}:focus`)).not.toBeNull();
  for (let row = 1; row <= 6; row++) await retype(screen, field(row, 'Weight'), '0');
  await screen.sees('Give at least one segment odds above 0');
  expect(await axeFindings(page)).toEqual([]);

  await page.locator('::-p-text(Also show tests on my overlay)').click();
  await screen.press('Test mute spin');
  await reachesPhase(stream, 'spin');
  // The same words are the wheel's title and the renamed segment, so the pattern asks for them
  // twice before the viewer.
  expect(await layerText(stream, 'spin')).toMatch(/Stay quiet.*Stay quiet.*Viewer/);

  await screen.press('More');
  await page.locator('::-p-text(Regenerate link)').click();
  await screen.press('Make a new link');
  await screen.sees('New link made.');
  const newLink = await clipboard(screen);
  expect([(await fetch(link)).status, (await fetch(newLink)).status]).toEqual([404, 200]);

  await desk.quit();
  const again = await desk.reopen();
  await openMuteWheel(again);
  await again.page.waitForSelector('input[value="orbit"]:checked');
  await openTab(again, 'wheels');
  // Row 6 is where the renamed segment was moved before the restart, so this checks its order as
  // well as its values.
  expect([await shownIn(again, field(6, 'Shown as')), await shownIn(again, field(6, 'Seconds'))]).toEqual([
    'Stay quiet',
    '5',
  ]);
});

test('no edit is lost to late answers or to refusals, and each failure is told once', async () => {
  const { screen, control, hold } = await startAppOnLine();
  const { page } = screen;
  const puts = () =>
    control.requests.filter(({ method, path }) => method === 'PUT' && path.endsWith('/mute-wheel'));
  const seconds = () => storedWheel(control)?.config.muteSegments.map((segment) => segment.seconds);
  async function comeBack(): Promise<void> {
    await openMuteWheel(screen);
    await openTab(screen, 'wheels');
  }
  const leave = () => page.locator('header button[title="Back"]').click();

  const mendReads = control.fault('GET /api/mute-wheel', { code: 'FORBIDDEN', status: 403 });
  await screen.logIn();
  await openMuteWheel(screen);
  await screen.sees("Couldn't load your Mute Wheel");
  mendReads();
  await screen.press('Try again');
  await openTab(screen, 'wheels');

  const release = hold('PUT /api/mute-wheel');
  await retype(screen, field(1, 'Seconds'), '11');
  // The next edits must fall while the first save is under way, so the test waits until its
  // request has been logged.
  await expect.poll(puts).not.toEqual([]);
  await retype(screen, field(2, 'Seconds'), '22');
  await page.click(SWITCH);
  await leave();
  await comeBack();
  expect(await shownIn(screen, field(2, 'Seconds'))).toBe('22');
  await retype(screen, field(3, 'Seconds'), '33');
  release();
  await screen.sees('Saved automatically');
  await page.waitForSelector(`${SWITCH}:not(:checked)`);
  // 11 was in the held save, 22 and 33 were typed before its answer came; the last three are
  // untouched. If the late answer replaced the page's values, 22 and 33 would be lost.
  expect(seconds()).toEqual([11, 22, 33, 45, 60, 90]);

  const toasts = await recordToasts(screen);
  const mendWrites = control.fault('PUT /api/mute-wheel', { status: 500 });
  await page.click(SWITCH);
  await retype(screen, field(4, 'Seconds'), '44');
  await screen.sees('Couldn’t save');
  // The switch was off before the click, and a refused change has to leave it off.
  expect(await page.$(`${SWITCH}:checked`)).toBeNull();
  await leave();
  // Compares the whole list in order, so a second toast for either failure would break it.
  await expect
    .poll(toasts)
    .toEqual(["Couldn't switch", 'Couldn’t save'].map((text) => expect.stringContaining(text)));
  mendWrites();
  await comeBack();
  // 44 was typed while writes were refused and is not typed again; coming back to the page has to
  // be enough to get it saved.
  await expect.poll(seconds).toEqual([11, 22, 33, 44, 60, 90]);
});
