import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { openLocalSettings } from './local-settings.ts';

vi.mock(import('node:fs/promises'), { spy: true });

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'kelvori-settings-'));
  onTestFinished(() => rm(folder, { recursive: true, force: true }));
});

const file = () => join(folder, 'local-settings.json');
const open = (systemLocale = 'en-US') => openLocalSettings({ folder, systemLocale });

test.each([
  ['{"language":"ja"}', 'de-DE', 'ja'],
  ['{"language":"en-US"}', 'pt_BR', 'pt'],
  ['{"language":7}', 'zh-CN', 'en'],
  ['[]', 'KO', 'ko'],
  ['{"langu', 'fr', 'fr'],
])('%s on a machine in %s speaks %s', async (stored, system, language) => {
  await writeFile(file(), stored);
  expect((await open(system)).getAppLanguage()).toBe(language);
});

test('values that fit no setting read as their defaults', async () => {
  await writeFile(file(), '{"normalizeNicknames":"no","stripEmoji":false,"tiktokRegion":"GB"}');
  const settings = await open();
  expect(settings.getNicknameSettings()).toEqual({ normalizeNicknames: true, stripEmoji: false });
  expect(settings.getTikTokRegion()).toBeNull();
  expect(settings.getAudioOutputPreference()).toEqual({ deviceId: null, label: null });
});

test('changes made together all stay, beside keys of other versions', async () => {
  await writeFile(file(), '{"theme":"dark"}');
  const settings = await open();
  await Promise.all([settings.setAppLanguage('ro'), settings.setTikTokRegion('uk')]);
  expect(JSON.parse(await readFile(file(), 'utf8'))).toMatchObject({
    theme: 'dark',
    language: 'ro',
    tiktokRegion: 'uk',
    normalizeNicknames: true,
  });
  expect((await open()).getTikTokRegion()).toBe('uk');
});

test('a change that could not be stored is not in force', async () => {
  const settings = await open();
  await settings.setAppLanguage('it');
  await rm(folder, { recursive: true });
  await writeFile(folder, '');
  await expect(settings.setAppLanguage('de')).rejects.toThrow();
  expect(settings.getAppLanguage()).toBe('it');
});

test('what another program held at the start is kept by the next change', async () => {
  await writeFile(file(), '{"tiktokRegion":"uk"}');
  const held = Object.assign(new Error('Not now'), { code: 'EBUSY' });
  for (let attempt = 0; attempt < 4; attempt++) vi.mocked(readFile).mockRejectedValueOnce(held);
  const settings = await open('fr');
  expect(settings.getAppLanguage()).toBe('fr');
  await settings.setAppLanguage('it');
  expect(settings.getTikTokRegion()).toBe('uk');
  expect(JSON.parse(await readFile(file(), 'utf8'))).toMatchObject({ language: 'it', tiktokRegion: 'uk' });
});
