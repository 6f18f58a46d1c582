/*
 * Runs the settings channels against real local settings in a temporary folder, with a stub for
 * the region. The tests compare both the answer and what the settings hold afterwards, which shows
 * that a refused value isn't kept.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { refuseSetting } from '#shared/app/settings.ts';
import { ok } from '#shared/result.ts';
import { openLocalSettings } from '../app/local-settings.ts';
import { settingsChannels } from './settings.ts';

async function openChannels() {
  // Each call gets a folder of its own, so a choice stored by one case can't show up in the next.
  const folder = await mkdtemp(join(tmpdir(), 'kelvori-settings-'));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
  const settings = await openLocalSettings({ folder, systemLocale: 'en' });
  // This stub accepts any region, so a refusal in the tests has to come from the channel itself.
  const region = {
    read: async () => ok({ region: null }),
    change: async () => ok({ success: true } as const),
  };
  return { settings, channels: settingsChannels({ settings, region }) };
}

const done = ok({ success: true });
const noDevice = refuseSetting('INVALID_AUDIO_OUTPUT', 'Invalid audio output device');

// The lengths 2049 and 513 are each one above the limit. Two nulls are a valid choice, but a label
// without a device isn't.
test.each([
  ['speakers', 'Speakers', done],
  ['speakers', null, done],
  [null, null, done],
  [null, 'Speakers', noDevice],
  ['', null, noDevice],
  ['x'.repeat(2049), null, noDevice],
  ['speakers', 'x'.repeat(513), noDevice],
])('the sound output %s, %s', async (deviceId, label, answer) => {
  const { settings, channels } = await openChannels();
  expect(await channels.SET_AUDIO_OUTPUT(deviceId, label)).toEqual(answer);
  // Comparing with `done` by identity is enough, as the table holds that same object. After a
  // refusal both values are still null, as in fresh settings.
  const chosen = answer === done ? { deviceId, label } : { deviceId: null, label: null };
  expect(settings.getAudioOutputPreference()).toEqual(chosen);
});

test('a value that a setting refuses comes back in the form of its own', async () => {
  const { settings, channels } = await openChannels();
  expect(await channels.SET_APP_LANGUAGE('en-US')).toEqual(
    refuseSetting('INVALID_LANGUAGE', 'Invalid app language'),
  );
  // Undefined is refused like a wrong code: only null may stand for no region.
  for (const code of ['UK', 'gbr', undefined]) {
    expect(await channels.SET_TIKTOK_REGION(code)).toEqual(
      refuseSetting('INVALID_REGION', 'Invalid TikTok region'),
    );
  }
  expect(await channels.SET_APP_LANGUAGE('ja')).toEqual(done);
  expect(settings.getAppLanguage()).toBe('ja');
});
