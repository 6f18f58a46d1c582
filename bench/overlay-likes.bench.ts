import { test } from 'vitest';
import { overlay, overlayDesk, viewer } from '#main/stream-overlays/testing/overlay-desk.ts';
import { STREAM_OVERLAY_TYPES } from '#shared/stream-overlays/types.ts';
import { median, report } from './figure.ts';

const ROUNDS = 9;
const LIKES = 5000;

/** Microseconds for one like, with every type of overlay on and the day's tops kept. */
function likeCost(viewerCount: number): number {
  const { engine } = overlayDesk(
    ...STREAM_OVERLAY_TYPES.map((type) => overlay(type, { defaultConfig: { keepForDay: true } })),
  );
  const like = (n: number) => engine.onLikeBatch(viewer(`viewer${(n * 7919) % viewerCount}`), 1 + (n % 15));
  for (let n = 0; n < viewerCount; n++) like(n);
  const startedAt = performance.now();
  for (let n = 0; n < LIKES; n++) like(n);
  return ((performance.now() - startedAt) / LIKES) * 1000;
}

test('likes on the overlays', async (context) => {
  const rounds = Array.from({ length: ROUNDS }, () => ({ few: likeCost(200), many: likeCost(20_000) }));
  await report(context, {
    what: 'A like on the overlays with 20,000 viewers counted',
    value: median(rounds.map(({ many }) => many)),
    unit: 'µs',
    floor: { what: 'with 200', value: median(rounds.map(({ few }) => few)) },
  });
});
