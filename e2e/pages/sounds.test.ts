/*
 * Works the sounds page of the running app as a user would, then checks the outcome from three
 * sides: the text on screen, what the service has stored, and what was played. Each test starts
 * its own soundsDesk, some with an account edited first, and sets faults on the service to make
 * answers slow or refused. After confirm the tests wait for closed before they read stored,
 * because a dialog stays open until its save has gone through.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { avatarPng } from '#local-service/art/png.ts';
import { until } from '../harness/app.ts';
import { axeFindings } from '../harness/axe.ts';
import { chooseFiles } from '../harness/dialogs.ts';
import { dropFiles } from '../harness/drop-files.ts';
import { soundsDesk } from '../harness/sounds-desk.ts';

const GAME = 'game-skyward-isles';
/**
 * With times: 1 the fault refuses one request and is then used up, so pressing confirm again in
 * the same dialog succeeds.
 */
const REFUSED = { code: 'VALIDATION_ERROR', status: 400, times: 1 };
const clip = () => readFile('launcher/features/sound/connection/connected.wav');

test('a first sound is dropped, heard and saved, and the next gift follows each change', async () => {
  const { screen, page, control, heard, click, confirm, closed, stored, goLive } = await soundsDesk(
    (account) => Object.assign(account, { sounds: [], scares: [], audio: [] }),
  );
  const volumes = async () => (await heard()).map(({ volume }) => volume);
  await goLive(GAME);
  await click('button ::-p-text(A gift)');
  await confirm();
  await screen.sees('Pick a sound to play.');

  // Save waits for the upload.
  control.fault('POST /api/audio/upload', { delayMs: 600 });
  await dropFiles(screen, { 'Baa.wav': await clip() }, 'dialog [data-file-drop]');
  await confirm();
  await closed();
  expect(stored().sounds).toMatchObject([{ giftId: 'tiktok-rose', audioUploadId: stored().audio[0]?.id }]);
  control.relay.gift('Rose');
  await expect.poll(volumes).toEqual([1]);

  await screen.press('Edit Rose');
  await page.focus('[aria-label="How loud"]');
  // One PageDown takes the volume from 1 to 0.9. The dialog plays it at that level before anything
  // is saved.
  await page.keyboard.press('PageDown');
  await click('dialog button::-p-text(Hear it now)');
  expect(await axeFindings(page)).toEqual([]);
  await confirm();
  await closed();
  control.relay.gift('Rose');
  // heard keeps earlier plays, so the list grows: 1 from the first gift, 0.9 from the preview in
  // the dialog, 0.9 from the gift after saving.
  await expect.poll(volumes).toEqual([1, 0.9, 0.9]);

  await click('[aria-label="Disable Rose"]');
  // Switching a rule off keeps it in the list, so the total stays at 1 while the count of active
  // ones drops to 0.
  await screen.sees('1 sound · 0 on');
  expect(await axeFindings(page)).toEqual([]);
  await screen.press('Delete Rose');
  await confirm();
  await screen.sees('Your first sound takes three clicks');
  expect(stored().sounds).toEqual([]);
});

test('a refusal halfway never makes a rule twice', async () => {
  const { screen, page, control, click, confirm, closed, stored } = await soundsDesk((account) => {
    account.sounds = [];
  });
  await click('button ::-p-text(By gift size)');
  for (const tier of ['1–99', '100–499', '5,000+']) {
    await click(`[aria-label^="${tier} coins"]`);
    await click('::-p-aria([name="Pop.wav"][role="option"])');
  }
  // Three tiers mean three creates. skip: 1 lets the rule for 1 coin through and times: 1 refuses
  // the one for 100, after which the button counts 2 left. The second confirm must send just those
  // two, or stored would read 1, 1, 100, 5000.
  control.fault('POST /api/soundboard-mappings', { ...REFUSED, skip: 1 });
  await confirm();
  await screen.sees('Add 2 sounds');
  await confirm();
  await closed();
  expect(stored().sounds.map(({ minCoins }) => minCoins)).toEqual([1, 100, 5000]);

  await screen.press('Add sound');
  await click('dialog input[value=value]');
  await page.locator('[aria-label="Lowest price"]').fill('1,000');
  await click('dialog label[title="Bell.wav"]');
  await confirm();
  await screen.sees('Set the lowest price to at least 1');
  await click('[aria-label="Highest price"]');
  await page.keyboard.press('End');
  // The digits are added behind those in the field, so 499 becomes 49,999, the maxCoins expected
  // below. The range 1,000 to 49,999 now reaches into the 5,000+ rule, which brings a warning but
  // doesn't prevent saving.
  await page.keyboard.type('99');
  await screen.sees('This overlaps your 5,000+ sound.');
  await click('[aria-label="This sound is on"]');
  // Only the PATCH is refused, so the new rule already exists when the alert appears. The second
  // confirm has to finish that same rule: toMatchObject compares array lengths too, and a
  // duplicate would make slice(3) hold two entries.
  control.fault('PATCH /api/soundboard-mappings/*', REFUSED);
  await confirm();
  await page.waitForSelector('dialog footer [role=alert]');
  await confirm();
  await closed();
  expect(stored().sounds.slice(3)).toMatchObject([{ minCoins: 1000, maxCoins: 49_999, enabled: false }]);
});

test('a new sound comes into sight below a full list, which quick presses step through', async () => {
  const { screen, page, click, confirm, closed } = await soundsDesk();
  await page.setViewport({ width: 1100, height: 720 });
  await screen.press('Add sound');
  await click('dialog label[title="Applause.wav"]');
  await confirm();
  await closed();
  const added = await page.waitForSelector('[role=tabpanel] li ::-p-text(Applause.wav)');
  // A threshold of 1 asks for the whole element to be in view, not just an edge of it. It is
  // polled because scrolling may still be under way when the dialog has closed.
  await expect.poll(() => added?.isIntersectingViewport({ threshold: 1 })).toBe(true);

  // Each step opens a sheet of its own, below the same pointer.
  await click('[role=tabpanel] [aria-label^="Edit "]');
  // Four clicks land on one spot, so the button must stay in place while the sheets change. From
  // the first sound, four steps lead to the fifth.
  await page.locator('[aria-label="Next sound"]').click({ count: 4 });
  await screen.sees('5 of 11');
});

test('a scare is tested unsaved, shown by a gift, and stays off when that could not be saved', async () => {
  const { screen, page, control, heard, click, confirm, closed, stored, goLive } = await soundsDesk(
    (account) => Object.assign(account, { scares: [], sounds: [] }),
  );
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-scare-'));
  onTestFinished(() => rm(folder, { recursive: true }));
  await writeFile(join(folder, 'boo.png'), avatarPng('boo'));
  await writeFile(join(folder, 'huge.png'), Buffer.alloc(21 * 1024 * 1024));
  const scareWindow = (title: string) =>
    until(`the window "${title}"`, async () => {
      for (const other of await page.browser().pages()) if ((await other.title()) === title) return other;
      return null;
    });

  await page.focus('[data-tab=soundboard]');
  await page.keyboard.press('End');
  await screen.sees('Surprise your viewers');
  await page.waitForSelector('[data-tab=jumpscare]:focus');
  await screen.press('Make your first jumpscare');
  await confirm();
  await screen.sees('A jumpscare needs at least one.');
  await click('button ::-p-text(Choose a picture)');
  await chooseFiles(screen, 'Select Image', folder, ['boo.png']);
  await click('button::-p-text(Change picture)');
  await chooseFiles(screen, 'Select Image', folder, ['huge.png']);
  // The refused file must leave boo.png chosen, since the test and the save below still need a
  // picture.
  await screen.sees('That picture is too big.');
  await click('dialog label[title="Quack.wav"]');
  await screen.press('Test on my screen');
  await (await scareWindow('Kelvori Overlay')).waitForSelector('#holder[data-phase] img');
  // The picture was shown by the test button alone; nothing may be stored until confirm.
  expect(stored().scares).toEqual([]);
  // The scare opened in another window, so the app's page is brought forward before its dialog is
  // used again.
  await page.bringToFront();
  await confirm();
  await closed();

  await click('input[value=external]');
  await screen.sees('“Kelvori Jumpscare Window”');
  const captured = await scareWindow('Kelvori Jumpscare Window');
  await goLive(GAME);
  control.relay.gift('Rose');
  await captured.waitForSelector('#holder[data-phase] img');
  // One Quack.wav comes from the unsaved test, the second from the gift.
  await expect.poll(async () => (await heard()).filter(({ name }) => name === 'Quack.wav')).toHaveLength(2);

  await page.bringToFront();
  control.fault('PUT /api/jumpscare-settings', REFUSED);
  await click('[aria-label="Disable jumpscare effects"]');
  await screen.sees('Jumpscares are off');
});

test('the library reports a batch in one message, and never calls a sound unused on a guess', async () => {
  const { screen, page, control, click, confirm, closed, stored, heard } = await soundsDesk();
  const bytes = await clip();
  // Without times, uploads after the first are all refused. a.wav gets in, c, d and e meet the
  // limit, and b.flac is listed apart with a reason of its own, which makes 4 of 5.
  control.fault('POST /api/audio/upload', { code: 'RATE_LIMITED', status: 429, skip: 1 });
  await dropFiles(screen, {
    'a.wav': bytes,
    'b.flac': bytes,
    'c.wav': bytes,
    'd.wav': bytes,
    'e.wav': bytes,
  });
  await click('[data-tab=jumpscare]');
  await screen.sees("4 of 5 files weren't added.");
  expect(await screen.text()).toMatch(/\(b\.flac\) .* \(c\.wav, d\.wav, e\.wav\)/);

  // While this lookup fails, the app can't know whether the sound is in use, so the dialog must
  // not claim that nothing uses it. The returned function lifts the fault, and the same dialog
  // then gives a definite answer.
  const mend = control.fault('GET /api/lucky*', { code: 'VALIDATION_ERROR', status: 400, delayMs: 300 });
  await screen.press('Delete a.wav');
  await screen.sees("Couldn't check everything that may use it.");
  expect(await screen.text()).not.toContain('Nothing uses it');
  await page.keyboard.press('Escape');
  await page.waitForSelector('[aria-label="Delete a.wav"]:focus');
  mend();
  await screen.press('Delete a.wav');
  await screen.sees('Nothing uses it.');
  await confirm();
  await closed();
  expect(stored().audio).toHaveLength(12);

  await page.type('[aria-label="Search your sounds"]', 'THUNDER');
  await screen.press('Delete Thunder.wav');
  await screen.sees('Its soundboard key plays nothing');
  await screen.sees('Keeps its picture, no sound');
  await screen.sees('1 gift event plays no sound');
  // Escape leaves Thunder.wav undeleted, so it can still be previewed. Leaving the page has to
  // stop that preview, hence no end may still read playing.
  await page.keyboard.press('Escape');
  await screen.press('Preview Thunder.wav');
  await click('nav ::-p-text(Play)');
  await expect.poll(async () => (await heard()).map(({ end }) => end)).not.toContain('playing');
});
