import { expect, test } from 'vitest';
import type { GameCommand, Gift } from '../games/catalogue.ts';
import type { TriggerMapping } from '../rules/trigger-mapping.ts';
import { projectBannerOrderOntoPlatforms } from './banner-order.ts';
import type { BannerGameSettings, BannerItem } from './banner-overlay.ts';
import { bannerItemsV2Of, buildBannerOverlayState, buildClassicBannerOverlayState } from './banner-state.ts';

const rule = (id: string, fields: Partial<TriggerMapping> = {}): TriggerMapping => ({
  id,
  gameId: 'isles',
  enabled: true,
  trigger: 'gift',
  ...fields,
});
const commands: GameCommand[] = [
  {
    id: 'fog',
    gameId: 'isles',
    code: 'fog',
    name: 'Thick fog',
    enabled: true,
    bannerImageUrl: '/fog.png',
    bannerImageScale: 2,
  },
  { id: 'rain', gameId: 'isles', code: 'make_rain', enabled: true },
];
const gifts: Gift[] = [
  {
    id: 'rose',
    name: 'Rose',
    coinValue: 1,
    isActive: true,
    availability: 'available',
    platform: 'tiktok',
    streakable: true,
  },
];
const sources = (mappings: TriggerMapping[], settings: Partial<BannerGameSettings> = {}) => ({
  gameId: 'isles',
  mappings,
  commands,
  gifts,
  settings: { enabled: true, mappingOrder: [], mappingOverrides: {}, ...settings },
});
const ids = (cards: BannerItem[]) => cards.map(({ id }) => id).join('');

test.each<[Partial<TriggerMapping>, Partial<BannerItem>]>([
  [
    { giftId: 'rose', commandId: 'fog' },
    { eventLabel: 'Thick fog', triggerLabel: 'Rose', giftCoins: 1, eventImageScale: 2 },
  ],
  [
    { giftId: 'gone', commandId: 'rain' },
    { eventLabel: 'make_rain', triggerLabel: 'Gift', giftCoins: null },
  ],
  [
    { commandId: 'fog', eventPool: { pick: 1, weighted: false, events: [] } },
    { eventLabel: 'Random event', eventImageUrl: null },
  ],
  [
    { trigger: 'like', likesRequired: 50, keyboardKeys: '["shift","f1"]' },
    { eventLabel: 'SHIFT + F1', likesRequired: 50 },
  ],
  [
    { trigger: 'follower', giftId: 'rose', keyboardKeys: '[]' },
    { eventLabel: 'No event selected', showText: false, triggerLabel: 'Follower', giftCoins: null },
  ],
  [{ keyboardKeys: 'shift' }, { eventLabel: 'Keyboard Event', showText: true }],
])('the card of %j', (fields, card) => {
  expect(buildBannerOverlayState(sources([rule('a', fields)])).items).toMatchObject([card]);
});

test('overrides rename and hide cards, and their art never takes the command’s fit', () => {
  const mappings = [
    ...['a', 'b', 'c'].map((id) => rule(id, { commandId: 'fog' })),
    rule('d', { enabled: false }),
    rule('e', { trigger: 'share' }),
    rule('f'),
    rule('g'),
  ];
  const mappingOverrides = {
    a: { textOverride: ' Boo ', imageUrl: '/own.png' },
    b: { textOverride: ' ' },
    c: { showOnBanner: false },
    f: { textOverride: 'Drum roll' },
    g: { showText: true },
  };
  const { items, visibleItems } = buildBannerOverlayState(sources(mappings, { mappingOverrides }));
  expect(ids(items)).toBe('abcfg');
  expect(visibleItems).toMatchObject([
    { eventLabel: 'Boo', eventImageUrl: '/own.png', eventImageScale: 1 },
    { eventLabel: 'Thick fog' },
    { eventLabel: 'Drum roll', showText: true },
    { showText: false },
  ]);
  expect(buildBannerOverlayState(sources(mappings, { enabled: false }))).toMatchObject({
    items: { length: 5 },
    scenes: [[]],
  });
});

test('the classic look keeps the stored order; the current one goes platform by platform', () => {
  const mappings = [
    rule('k', { platform: 'kick' }),
    rule('a'),
    rule('y', { platform: 'youtube' }),
    rule('d'),
  ];
  const given = sources(mappings, { mappingOrder: ['d', 'z', 'a', 'd'] });
  const classic = buildClassicBannerOverlayState(given);
  expect(ids(classic.items)).toBe('daky');
  expect(ids(bannerItemsV2Of(classic, mappings))).toBe('adyk');
  expect(buildBannerOverlayState({ ...given, style: { sceneCardsPerScene: 3 } }).scenes.map(ids)).toEqual([
    'ady',
    'k',
  ]);
  expect(buildBannerOverlayState({ ...given, style: { sceneCardsPerScene: 0 } }).scenes).toHaveLength(4);
});

test.each([
  ['dab', 'dxab'],
  ['dzad', 'dxba'],
])('the card order %s moves only cards, and only within their platform', (order, expected) => {
  const mappings = [rule('y', { platform: 'youtube' }), ...[...'axbd'].map((id) => rule(id))];
  expect(projectBannerOrderOntoPlatforms(mappings, [...order, 'y'])).toEqual([
    { platform: 'tiktok', orderedIds: [...expected], changed: true },
    { platform: 'youtube', orderedIds: ['y'], changed: false },
  ]);
});
