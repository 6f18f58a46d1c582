/*
 * Plays a person's way through the media view in a running app. A real WAV, copied into a folder
 * of the test's own, goes through the upload button and the file dialog. Every step works on the
 * clip that the step before it left behind: two successful previews need its row, and the deletion
 * at the end removes it.
 */
import { copyFile, mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { accountDesk } from '../harness/account-pages.ts';
import { chooseFiles, closeDialog } from '../harness/dialogs.ts';
import { heardSounds } from '../harness/heard-sounds.ts';

test('the media view uploads, previews one sound at a time, and deletes', async () => {
  const { screen, page, control, click, userData, textOf } = await accountDesk();
  const folder = join(userData, 'clips');
  await mkdir(folder);
  await copyFile('launcher/features/sound/connection/connected.wav', join(folder, 'Baa.wav'));
  const heard = await heardSounds(page);
  await page.evaluate(() => location.assign('#media'));
  await page.reload();

  await screen.press('Upload MP3');
  await closeDialog(screen, 'Select Audio File');
  await screen.sees('Upload MP3');
  expect(await page.$('[data-sonner-toast]')).toBeNull();
  // The fault answers one request, so the first round shows the refusal and the second, with the
  // same file, shows the new clip.
  control.fault('POST /api/audio/upload', { code: 'RATE_LIMITED', status: 429, times: 1 });
  for (const outcome of ["You've added a lot of sounds at once", 'Baa.wav']) {
    await screen.press('Upload MP3');
    await chooseFiles(screen, 'Select Audio File', folder, ['Baa.wav']);
    await screen.sees(outcome);
  }

  // Both presses at once, so that the first sound can't have ended by itself.
  await page.$$eval('[aria-label=Preview]', (buttons) => {
    for (const button of buttons.slice(-2)) button.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  });
  // The first sound is cut short by the second, which then plays to its end. Two sounds at once
  // would give two times 'ended'.
  await expect.poll(async () => (await heard()).map(({ end }) => end)).toEqual(['paused', 'ended']);

  await click('li:has([title="Baa.wav"]) [aria-label=Delete]');
  await expect.poll(() => textOf('main')).not.toContain('Baa.wav');
});
