import { expect, test } from 'vitest';
import {
  bannerCanvasSize,
  bannerSourceSize,
  fitLabel,
  fitLabelPx,
  fitStripLabel,
  verticalGeometry,
} from './banner-sizes.ts';
import type { BannerStyle } from './banner-style.ts';
import { bannerStyleV2Of } from './banner-style.ts';

test.each<[BannerStyle | null, string, number, number]>([
  [null, 'scenes', 221, 600],
  [{ layout: 'boxes', showCoinValue: true }, 'scenes', 240, 600],
  [{ layout: 'carousel', carouselGiftSize: 48, carouselTextSize: 12 }, 'carousel', 151, 600],
  [{ layout: 'carousel', v2: { layout: 'vertical', verticalHeight: 700 } }, 'vertical', 520, 600],
  [{ v2: { layout: 'vertical', verticalHeight: 1920 } }, 'vertical', 1920, 1920],
])('the stored look %j is %s, %i high, in a source %i high', (stored, ...expected) => {
  const style = bannerStyleV2Of(stored);
  expect([style.layout, bannerCanvasSize(style).height, bannerSourceSize(style).height]).toEqual(expected);
});

test('vertical cards share the height up to a bound, and labels shrink to their longest word', () => {
  const style = bannerStyleV2Of({ layout: 'vertical' });
  expect(verticalGeometry(style, 10)).toEqual({ columnWidth: 280.8, rows: 5, cardHeight: 91.2 });
  expect(verticalGeometry(style, 2).cardHeight).toBeCloseTo(117.936);
  expect(
    ['a thunder', 'x'.repeat(40), 'go', ' '].map((label) => Math.round(fitLabelPx(label, 100, 30))),
  ).toEqual([23, 8, 30, 30]);
});

test.each([
  ['Fog', 100, 30, 3],
  ['Send angry gulls', 100, 30, 3],
  ['Send angry gulls', 90, 27, 3],
  ['Send angry gulls', 20, 20, 2],
  ['so many words '.repeat(5), 90, 18, 4],
])('the label "%s" in a box %i high is %i px large, on %i lines at most', (label, height, px, lines) => {
  expect(fitLabel(label, { width: 130, height }, 30)).toMatchObject({ px, lines });
});

test.each([
  ['Überraschungsfeuerwerk', 23, 'Überra\u00adschungs\u00adfeuerwerk'],
  ['Überraschungsfeuerwerk Überraschungsfeuerwerk', 17, 'Überraschun\u00adgsfeuerwerk '.repeat(2).trim()],
  ['静かにしてください', 24, '静かにし\u200bてください'],
])('"%s" is broken before it shrinks too far', (label, px, text) => {
  expect(fitLabel(label, { width: 130, height: 80 }, 30)).toMatchObject({ px, text });
});

test.each([
  ['Angry gulls', 30, 'Angry gulls'],
  ['Überraschungsfeuerwerk', 21.5, 'Überraschun\u00adgsfeuerwerk'],
  ['so many words '.repeat(5).trim(), 30, 'so many words '.repeat(5).trim()],
])('on two lines, "%s" is %i px large', (label, px, text) => {
  expect(fitStripLabel(label, 160, 30)).toEqual({ px, text });
});
