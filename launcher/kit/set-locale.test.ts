/*
 * Checks that switching languages ends in the right state when catalogs arrive late or not at all.
 * Each test imports the text modules only after the registry was reset, so it starts with nothing
 * loaded.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

// The lookup keeps what it has loaded, so each test takes a new one.
beforeEach(() => void vi.resetModules());
// Resetting the modules doesn't remove a `doMock`, so the broken French file would otherwise stay
// for later tests.
afterEach(() => {
  vi.doUnmock('../../catalogs/content/fr.json');
  vi.restoreAllMocks();
});

test('the last of several choices holds, though the others load later', async () => {
  const { getLocale, setLocale } = await import('./text.ts');
  const { loadCatalogs } = await import('./catalogs.ts');
  // German is loaded beforehand, so the last choice can take effect while French and Japanese are
  // still on their way.
  await loadCatalogs('de');
  for (const locale of ['fr', 'ja', 'de'] as const) setLocale(locale);
  await Promise.all(['fr', 'ja'].map(loadCatalogs));
  await vi.dynamicImportSettled();
  expect(getLocale()).toBe('de');
});

test("when one of a language's files fails to load, everything is English", async () => {
  // Must come before the import below: `doMock` isn't hoisted, and affects just the imports that
  // follow it.
  vi.doMock('../../catalogs/content/fr.json', () => Promise.reject(new Error('unreadable')));
  const logged = vi.spyOn(console, 'error').mockReturnValue();
  const { getLocale, initI18n, setLocale, t, tCount } = await import('./text.ts');
  initI18n('de');
  setLocale('fr');
  await vi.dynamicImportSettled();
  expect(logged).toHaveBeenCalledOnce();
  expect([getLocale(), t('Settings'), tCount(0, '{count} gift', '{count} gifts')]).toEqual([
    'en',
    'Settings',
    '0 gifts',
  ]);
});
