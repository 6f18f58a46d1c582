import { expect, test } from 'vitest';
import { startForTest } from '../testing/start.ts';

test('a card keeps what its streamer changed about it, and nothing else', async () => {
  const { call } = await startForTest();
  const { id } = (await call('GET /banner-overlays/current')).data.bannerOverlay;
  const game = `/banner-overlays/${id}/games/game-skyward-isles`;
  expect((await call(`GET ${game}`)).data.state).toMatchObject({ enabled: true, settings: null });

  const change = async (card: string, what: object) => {
    const { state } = (await call(`PATCH ${game}/mappings/${card}`, what)).data;
    return state.settings.mappingOverrides;
  };
  await change('m1', { textOverride: 'Big wave', showText: true });
  expect(await change('m2', { showOnBanner: false })).toEqual({
    m1: { textOverride: 'Big wave' },
    m2: { showOnBanner: false },
  });
  expect(await change('m1', { textOverride: null })).toEqual({ m2: { showOnBanner: false } });

  const all = { enabled: false, mappingOrder: ['m3'], mappingOverrides: { m3: { showText: false } } };
  expect((await call(`PUT ${game}`, all)).data.state).toMatchObject({ enabled: false, settings: all });
  expect(await call(`GET /banner-overlays/other/games/game-skyward-isles`)).toMatchObject({
    error: { code: 'NOT_FOUND' },
  });
});
