/*
 * Tests which fields of a card change reach the service, and at which encoded path, using a fake
 * patch that records its arguments.
 */
import { expect, test } from 'vitest';
import { ok } from '#shared/result.ts';
import { bannerOverlayChannels } from './banner-overlay.ts';

const card = { bannerOverlayId: 'b', gameId: 'g 1', mappingId: 'm' };

// A null text is kept, as it differs from a missing one; 'no' is dropped because it isn't a
// boolean.
test.each([
  [{}, {}],
  [{ textOverride: null }, { textOverride: null }],
  [
    { textOverride: 'Boo', showOnBanner: 'no', showText: false },
    { textOverride: 'Boo', showText: false },
  ],
])('of the card changes %j the service gets %j', async (change, expected) => {
  const calls: unknown[] = [];
  const patch = async (...call: unknown[]) => {
    calls.push(call);
    return ok({}) as never;
  };
  const channels = bannerOverlayChannels({ service: { patch } as never, uploads: {} as never });
  await channels.UPDATE_BANNER_OVERLAY_MAPPING_OVERRIDE({ ...card, ...change } as never);
  expect(calls).toEqual([['/api/banner-overlays/b/games/g%201/mappings/m', expected]]);
});
