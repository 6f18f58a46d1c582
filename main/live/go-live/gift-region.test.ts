/*
 * Checks how the region of the gifts is read, changed and passed on to a running stream.
 * regionWith builds the real createGiftRegion on fakes and keeps the stored code, the patches and
 * the warnings for the assertions. The fake service ignores paths: a get answers with me, a post
 * with market.
 */
import { expect, test } from 'vitest';
import type { LiveState } from '#shared/live/session.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { createSignInGeneration } from '../../service/sign-in-generation.ts';
import type { GiftCatalog } from './gift-catalogue.ts';
import { createGiftRegion } from './gift-region.ts';

interface Scene {
  market?: Promise<ApiResult> | ApiResult;
  me?: Promise<ApiResult> | ApiResult;
  state?: LiveState;
  catalog?: ApiResult<GiftCatalog>;
}

function regionWith({
  market = ok({ giftSettings: {} }),
  me = ok({}),
  state = 'disconnected',
  catalog,
}: Scene) {
  // Starts as null, so read() finds no local choice and goes on to ask the account.
  let stored: string | null = null;
  const patches: unknown[] = [];
  const warnings: string[] = [];
  const region = createGiftRegion({
    service: {
      session: createSignInGeneration(),
      get: async () => (await me) as ApiResult<never>,
      post: async () => (await market) as ApiResult<never>,
    },
    settings: {
      getTikTokRegion: () => stored,
      async setTikTokRegion(code) {
        stored = code;
      },
    },
    manager: { currentState: state, sessionId: 's', updateConfig: (patch) => void patches.push(patch) },
    // Without a catalog in the scene the alias refresh fails, which the last test relies on.
    getLiveGiftCatalog: async () => catalog ?? fail('NETWORK_ERROR', 'fetch failed'),
    log: (_level, message) => void warnings.push(message),
  });
  return { region, patches, warnings, stored: () => stored };
}

const unreached = fail('NETWORK_ERROR', 'fetch failed');
const account = (marketCode?: string) => ok({ giftSettings: { marketCode } });

// GB is lowercased to gb, becomes uk and is stored as well. Without a market nothing is stored,
// and a failure comes back unchanged.
test.each([
  ['the market of the account', account('GB'), ok({ region: 'uk' }), 'uk'],
  ['an account without a market', account(), ok({ region: null }), null],
  ['a service out of reach', unreached, unreached, null],
])('without a choice on this machine: %s', async (_, me, answer, code) => {
  const { region, stored } = regionWith({ me });
  expect(await region.read()).toEqual(answer);
  expect(stored()).toBe(code);
});

test('a choice made while the account is asked is the one that stays', async () => {
  let answer = (_: ApiResult) => {};
  const me = new Promise<ApiResult>((resolve) => {
    answer = resolve;
  });
  const { region, stored } = regionWith({ me });
  // The order matters: read() notes 0 choices before it waits, and change() then raises them to 1.
  // When the account finally answers US, the numbers differ and the stored de is returned instead.
  const read = region.read();
  await region.change('de');
  answer(account('US'));
  expect(await read).toEqual(ok({ region: 'de' }));
  expect(stored()).toBe('de');
});

// NOT_FOUND still stores fr and succeeds, while another failure is returned and leaves the stored
// choice alone.
test.each([
  [fail('NOT_FOUND', 'There is nothing here.'), 'fr'],
  [fail('FORBIDDEN', 'No'), null],
])('a change that the service answers with %o', async (market, code) => {
  const { region, stored } = regionWith({ market });
  expect((await region.change('fr')).ok).toBe(code !== null);
  expect(stored()).toBe(code);
});

test('a running stream learns what the gifts of the new country mean', async () => {
  const aliases = { '5655': 'gift-rose' };
  const live = regionWith({ state: 'connected', catalog: ok({ gifts: [], aliases }) });
  await live.region.change('jp');
  expect(live.patches).toEqual([{ aliases }]);

  // The region is already stored when the refresh fails, so the change succeeds and only a warning
  // remains.
  const offline = regionWith({ state: 'connected' });
  expect(await offline.region.change('jp')).toEqual(ok({ success: true }));
  expect(offline.warnings).toEqual(['Failed to refresh gift aliases after region change']);
});
