import { expect, test } from 'vitest';
import { storeOverlay } from '#shared/engine-config/stores.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { assertNoStoreAntiCheatConflict } from './store-copies.ts';

const antiCheat = { type: 'some-guard', steamAppId: '1', label: 'Some Guard' };
const overlay = { antiCheat: null, launch: 'launcher-only', exeName: 'Game.exe', folderName: 7 };
const gameWith = (engineConfig: object) =>
  ({ name: 'Reef', engineConfig }) as unknown as Pick<CatalogGame, 'name' | 'engineConfig'>;

test.each<[string, object, 'xbox' | 'epic' | null, string | undefined]>([
  ['no anti-cheat', { antiCheat: null }, 'xbox', undefined],
  ['a copy from Steam', { antiCheat }, null, undefined],
  ['a protected Xbox copy', { antiCheat }, 'xbox', 'XBOX_ANTICHEAT_UNSUPPORTED'],
  ['a protected Epic copy', { antiCheat, stores: { xbox: overlay } }, 'epic', 'EPIC_ANTICHEAT_UNSUPPORTED'],
  ['a copy without it', { antiCheat, stores: { xbox: overlay } }, 'xbox', undefined],
  [
    'a copy that nobody vouches for',
    { antiCheat, stores: { xbox: { launch: 'launcher-only' } } },
    'xbox',
    'XBOX_ANTICHEAT_UNSUPPORTED',
  ],
])('%s', async (_, engineConfig, store, code) => {
  const check = assertNoStoreAntiCheatConflict('/game', gameWith(engineConfig), {
    isXboxInstallPath: async () => store === 'xbox',
    findEpicAppByInstallPath: async () => (store === 'epic' ? {} : null),
  });
  expect(await check.catch((error) => error.code)).toBe(code);
});

test('an overlay keeps what it can use', () => {
  const stores = {
    xbox: { ...overlay, ue4ssSettingsPatch: { a: 'b' } },
    epic: { ...overlay, ue4ssSettingsPatch: { a: 1 } },
  };
  expect(storeOverlay(gameWith({ stores }), 'xbox')).toEqual({
    exeName: 'Game.exe',
    ue4ssSettingsPatch: { a: 'b' },
    antiCheat: null,
    launch: 'launcher-only',
  });
  expect(storeOverlay(gameWith({ stores }), 'epic')).toBeNull();
});
