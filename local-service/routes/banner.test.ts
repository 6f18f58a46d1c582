import { expect, test } from 'vitest';
import type { BannerStreamState } from '#shared/banner/banner-overlay.ts';
import { startForTest } from '../testing/start.ts';
import { statesOf } from '../testing/stream-states.ts';

test('a card keeps what its streamer changed about it, and nothing else', async () => {
  const { call } = await startForTest();
  const { id } = (await call('GET /banner-overlays/current')).data.bannerOverlay;
  const game = `/banner-overlays/${id}/games/game-moss-and-mire`;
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

test('a fired card plays on the pages that are open, and neither at a new look nor on a later page', async () => {
  const { call } = await startForTest();
  const { bannerOverlay, obsUrl } = (await call('GET /banner-overlays/current')).data;
  const states = statesOf(obsUrl);
  await states.next();
  await call('POST /banner-overlays/fired', { mappingIds: ['rose'] });
  expect((await states.next()).value).toMatchObject({ fired: { mappingIds: ['rose'] } });

  await call(`PUT /banner-overlays/${bannerOverlay.id}/style`, { style: bannerOverlay.styleConfig });
  expect((await states.next()).value).not.toHaveProperty('fired');
  expect((await statesOf(obsUrl).next()).value).not.toHaveProperty('fired');
});

test('the page starts with the stored cards, and follows the gift events', async () => {
  const { call } = await startForTest();
  const states = statesOf((await call('GET /banner-overlays/current')).data.obsUrl);
  const nextCards = async () => ((await states.next()).value as BannerStreamState).items;
  const cards = await nextCards();
  expect(cards.map(({ eventLabel }) => eventLabel)).toContain('Your own golem');
  expect(cards.map(({ id }) => id)).not.toContain('rule-skyward-isles-12');

  await call('PATCH /user-trigger-mappings/rule-skyward-isles-1', { enabled: false });
  expect(await nextCards()).toEqual(cards.slice(1));
});

test('the cards speak the language of the window', async () => {
  const { call } = await startForTest();
  const states = statesOf((await call('GET /banner-overlays/current')).data.obsUrl);
  const labels = async () =>
    ((await states.next()).value as BannerStreamState).items.map(({ eventLabel }) => eventLabel);
  expect(await labels()).toContain('Strike with light\u00adning');
  await call('POST /presence/heartbeat', {
    activity: 'app_open',
    tiktokState: 'disconnected',
    language: 'de',
  });
  expect(await labels()).toEqual(
    expect.arrayContaining(['Blitz ein\u00adschla\u00adgen las\u00adsen', 'Your own go\u00adlem']),
  );
});
