/*
 * Goes through the settings page as a person would and compares three things: what the page says,
 * what was sent to the service, and what a running stream does with it. The first test makes every
 * choice once and looks for all of them after a restart. The second has the service refuse saves
 * or answer late, and the third covers the account's username, password and e-mail. The small
 * status in the header is what tells the tests that saving has finished.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { accountDesk, openAccountPage } from '../harness/account-pages.ts';
import { setAudioOutputs } from '../harness/audio-outputs.ts';
import { axeFindings } from '../harness/axe.ts';
import { heardSounds } from '../harness/heard-sounds.ts';

const CHIP = 'main header [data-status]';
const COUNTRY = '#settings-tiktok-region';
const OUTPUT = '[aria-label^="Audio output"]';
const OVERLAP = 'PUT /api/sound-overlap-settings';
const OUTPUTS = { '': 'Hidden', usb: 'Studio Headset', desk: 'Desk speakers' };

test('every choice saves itself, is followed during a stream, and is there after a restart', async () => {
  const desk = await accountDesk((account) => {
    // The soundboard isn't subject to the overlap mode.
    account.sounds = [];
  });
  const { screen, page, control, click, textOf, sent } = desk;
  const heard = await heardSounds(page);
  await desk.open('Settings');
  expect(await axeFindings(page)).toEqual([]);

  await setAudioOutputs(page, OUTPUTS);
  await screen.sees('Follows Windows · 2 outputs');
  await click(OUTPUT);
  await click('[role=option]::-p-text(Studio Headset)');
  // Takes all devices away, as when a headset is unplugged. The choice must stay, marked as
  // unavailable, and hold again once the device is back.
  await setAudioOutputs(page, {});
  await screen.sees('Studio Headset (currently unavailable)');
  await setAudioOutputs(page, OUTPUTS);
  await screen.sees('Saved on this PC only');

  await page.focus(COUNTRY);
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  // Typing finds the country by its code and Enter takes it.
  await page.keyboard.type('gb\n');
  await screen.sees('Gift names & coins United Kingdom');
  expect(await page.$(`${COUNTRY}:focus`)).not.toBeNull();

  // Opened before the stream begins, so the lock has to reach a dialog that is already open.
  await click('button[title="Change your username"]');
  await desk.goLive('game-skyward-isles');
  await screen.modConnected();
  await screen.sees("Locked while you're LIVE.");
  await page.keyboard.press('Escape');
  await screen.sees("You're LIVE · end your LIVE to change it.");

  await click('label::-p-text(Remove emoji)');
  await screen.sees('pixelpanda 🐼');
  await click('input[value=cooldown]');
  const track = await (await page.waitForSelector('input[type=range]'))?.boundingBox();
  if (!track) throw new Error('The slider is hidden');
  // Drags from the middle of the track to its right end, in several steps so that the slider
  // passes values in between.
  await page.mouse.move(track.x + track.width / 2, track.y + track.height / 2);
  await page.mouse.down();
  await page.mouse.move(track.x + track.width, track.y + track.height / 2, { steps: 8 });
  await page.mouse.up();
  await screen.sees('5 s between sounds.');
  await expect.poll(() => textOf(CHIP)).toBe('Saved');
  // One request for the mode and one for the pause. The values passed while dragging are not sent,
  // just the 5000 ms where the mouse was let go.
  expect(sent(OVERLAP)).toEqual([
    { key: 'mode', value: 'cooldown' },
    { key: 'cooldown_ms', value: '5000' },
  ]);

  // The name is written in mathematical letters. The command gets plain ones, "kai 🐼", and the
  // emoji stays because it is not at odds with the choice made above only for display.
  const user = { id: '7', handle: 'panda', displayName: '𝓴𝓪𝓲 🐼', avatar: null };
  control.relay.gift('Money Gun', { user });
  control.relay.gift('Rose');
  await expect.poll(() => desk.ran('game-skyward-isles')).toContain('spawn_gulls');
  await expect.poll(() => JSON.stringify(control.mod('game-skyward-isles').commands)).toContain('"kai 🐼"');
  // Keeps the part of each sound's name that matches, and drops other sounds, for which exec gives
  // null.
  const giftSounds = async () => (await heard()).flatMap(({ name }) => /Thunder|Pop/.exec(name) ?? []);
  // Both gifts come within the five seconds, so the second sound is left out.
  await expect.poll(giftSounds).toEqual(['Thunder']);

  await click('input[value=ro]');
  await page.waitForSelector('input[value=ro]:checked');
  // Quitting before this could end the app with the language still unsaved.
  await page.waitForSelector(`${CHIP}[data-status=saved]`);
  await desk.quit();
  const again = await desk.reopen();
  await again.page.waitForSelector('html[lang=ro]');
  // The rest is read in English.
  await again.page.evaluate(() => window.api.setAppLanguage('en'));
  await again.page.reload();
  await again.page.setViewport({ width: 1920, height: 1080 });
  await openAccountPage(again, 'Settings');
  for (const text of ['TikTok gifts · GB', 'Studio Headset', 'pixelpanda 🐼', '5 s between sounds.'])
    await again.sees(text);
});

test('refused saves stay in sight until one Retry stores them, and the later of two choices stays', async () => {
  const desk = await accountDesk();
  const { screen, page, control, click, textOf, sent } = desk;
  await desk.open('Settings');
  // Two settings with separate routes fail together, and both stay refused until they are lifted.
  // One "Retry" must then store both.
  const lifts = [OVERLAP, 'POST /api/me/gift-market'].map((route) =>
    control.fault(route, { code: 'FORBIDDEN', status: 403 }),
  );
  await click('input[value=bouncer]');
  await click(COUNTRY);
  await click('[role=menu] ::-p-text(Germany)');
  await screen.sees('Still United States · try again');
  await desk.goHome();
  await desk.open('Settings');
  await expect.poll(() => textOf(CHIP)).toContain("Couldn't save");
  // The refused choice is still shown after leaving and returning, and isn't replaced by the
  // stored one.
  await screen.sees('At most 3 at once.');

  for (const lift of lifts) lift();
  await screen.press('Retry');
  await expect.poll(() => textOf(CHIP)).toBe('Saved');
  await screen.sees('TikTok gifts · DE');
  // At once, on leaving, on coming back and by Retry.
  expect(sent(OVERLAP)).toEqual(Array(4).fill({ key: 'mode', value: 'bouncer' }));

  // Holds back the answer to the first choice until the second is made, and then refuses it. That
  // late refusal must not put the page back to an earlier mode.
  const release = desk.hold(OVERLAP, { code: 'FORBIDDEN', status: 403 });
  await click('input[value=cooldown]');
  await click('input[value=priority]');
  release();
  await expect.poll(() => textOf(CHIP)).toBe('Saved');
  expect(sent(OVERLAP).at(-1)).toEqual({ key: 'mode', value: 'priority' });
  expect(await page.$('input[value=priority]:checked')).not.toBeNull();
});

test('password and username say what is wrong and keep what was typed; the e-mail stays masked', async () => {
  const desk = await accountDesk(undefined, { KVR_DEV_UPDATER: 'nothing', KVR_DEV_VERSION: '1.4.0' });
  const { screen, page, control, click, typedIn } = desk;
  await desk.open('Settings');
  await screen.sees('v1.4.0 · Up to date');
  await click('button::-p-text(m•••••@e•••••.com)');
  await screen.sees(SEEDED_LOGIN.email);
  // The address is uncovered while the pointer rests on it, so moving away has to mask it again.
  await page.mouse.move(0, 0);
  await expect.poll(screen.text).not.toContain(SEEDED_LOGIN.email);

  await click('button[title="Change your username"]');
  control.fault('POST /api/me/live-handle', { code: 'FORBIDDEN', status: 403, times: 1 });
  await page.locator('[role=dialog] input').fill('Mira.Plays');
  await page.keyboard.press('Enter');
  await page.waitForSelector('[role=dialog] [role=alert]');
  // The refusal leaves the name in its field, so pressing Enter again is enough to send it.
  expect(await typedIn('[role=dialog] input')).toBe('Mira.Plays');
  await page.keyboard.press('Enter');
  await screen.sees('Username updated. You go LIVE as @Mira.Plays');
  await page.waitForSelector('[role=dialog]', { hidden: true });

  const field = (name: string) => page.locator(`::-p-aria([name="${name}"][role="textbox"])`);
  await click('[role=status] + [aria-haspopup=dialog]');
  await field('Current password').fill('not mine');
  await field('New password').fill('gulls42');
  // The new password runs through the checks in turn: "gulls42" has 7 characters and is too short,
  // "gulls42?" has 8 but differs from the confirmation, and "gulls42!" passes both. Then the
  // service refuses the wrong current password.
  await field('Confirm new password').fill('gulls42!');
  // Neither Escape nor a smaller window may lose the typed text: the fields are used further
  // without being opened or filled again.
  await page.keyboard.press('Escape');
  await page.setViewport({ width: 1100, height: 720 });
  await screen.press('Update password');
  await screen.sees('New password must be at least 8 characters.');
  await field('New password').fill('gulls42?');
  await screen.press('Update password');
  await screen.sees('Passwords do not match.');
  await field('New password').fill('gulls42!');
  await screen.press('Update password');
  await screen.sees("Could not change your password. The current password isn't right.");
  expect(await axeFindings(page)).toEqual([]);
  await field('Current password').fill(SEEDED_LOGIN.password);
  await screen.press('Update password');
  await screen.sees('Changed');
  // Signing in with the new password shows that the service took it, beyond what the page says.
  expect(await desk.ask('login', { ...SEEDED_LOGIN, password: 'gulls42!', rememberMe: false })).toMatchObject(
    { ok: true },
  );
});
