/*
 * Kills the application again and again while its page changes a setting without pause, and checks
 * that the settings file is whole each time. A round waits for the first change on disk, crashes
 * the process, reads the file and reopens the application for the next round.
 */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { startApp, until } from '../harness/app.ts';

const KILLS = 5;

test('killing the application while it stores settings leaves the old ones or the new ones', async () => {
  const app = await startApp();
  let { screen } = app;
  const file = join(app.userData, 'local-settings.json');
  for (let kill = 1; kill <= KILLS; kill++) {
    await until('the bridge', () => screen.page.evaluate(() => 'api' in window));
    // Before anything is stored the file may not exist, which counts as empty text.
    const before = await readFile(file, 'utf8').catch(() => '');
    // Nobody waits for the last one.
    screen.page
      .evaluate(async () => {
        for (let turn = 0; ; turn++) {
          // Each turn repeats another digit 500 times, so a mix of two writes would show.
          const label = String(turn % 10).repeat(500);
          await window.api.setAudioOutput(label, label);
        }
      })
      .catch(() => {});
    await until('changes under way', async () => (await readFile(file, 'utf8')) !== before);
    await app.crash();
    const { audioOutputDeviceId, audioOutputDeviceLabel } = JSON.parse(await readFile(file, 'utf8'));
    // One digit followed by 499 copies of it makes 500 characters; a cut or mixed value fails. The
    // label has to come from the same turn as the id.
    expect(audioOutputDeviceId).toMatch(/^(\d)\1{499}$/);
    expect(audioOutputDeviceLabel).toBe(audioOutputDeviceId);
    screen = await app.reopen();
  }
  expect((await readdir(app.userData)).filter((name) => name.endsWith('.tmp'))).toEqual([]);
});
