import { expect, test } from 'vitest';
import { bannerCanvasSize, bannerSourceSize, fitLabelPx, verticalGeometry } from './banner-sizes.ts';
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

test('vertical cards share the height up to a bound', () => {
  const style = bannerStyleV2Of({ layout: 'vertical' });
  expect(verticalGeometry(style, 10)).toEqual({ columnWidth: 280.8, rows: 5, cardHeight: 91.2 });
  expect(verticalGeometry(style, 2).cardHeight).toBeCloseTo(117.936);
});

const FONT = 'Luckiest Guy';
/** With a "|" for each soft hyphen. */
const marked = (label: string) => label.replaceAll('|', '\u00ad');

test.each([
  ['Fog', 100, 30, 'Fog'],
  ['Send angry gulls', 100, 30, 'Send angry gulls'],
  ['Send angry gulls', 20, 21.5, 'Send angry gulls'],
  ['Über|ra|schungs|feu|er|werk', 80, 23, 'Überra|schungs|feuerwerk'],
  ['静かにしてください', 80, 24.5, '静かにして\u200bください'],
  ['so many words '.repeat(5), 90, 18, 'so many words so many words so many words so many words so many wo…'],
])('the label "%s" in a box %i high is %d px large, as "%s"', (label, height, px, text) => {
  expect(fitLabelPx(marked(label), { width: 130, height }, 30, FONT)).toMatchObject({
    px,
    text: marked(text),
  });
});

test.each([
  ['Angry gulls', 30, 'Angry gulls'],
  ['Wü|ten|de Mö|wen schi|cken', 18.5, 'Wütende Möwen schicken'],
  ['Über|ra|schungs|feu|er|werk', 18.5, 'Überraschungs|feuerwerk'],
])('on two lines, "%s" is %d px large, as "%s"', (label, px, text) => {
  expect(fitLabelPx(marked(label), { width: 160 }, 30, FONT)).toMatchObject({ px, text: marked(text) });
});
