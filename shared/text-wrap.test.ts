import { expect, test } from 'vitest';
import { FONT_WIDTHS } from './font-widths/pickers.ts';
import { fitLines, joinLines, shownLine } from './text-wrap.ts';

const FONT = { font: FONT_WIDTHS['Lilita One'] };
/** As the texts arrive, with a "|" for each soft hyphen. */
const marked = (label: string) => label.replaceAll('|', '\u00ad');

test.each([
  ['Send angry gulls now', 5, 'Send angry / gulls now'],
  ['Über|ra|schungs|feu|er|werk', 7.2, 'Überraschungs- / feuerwerk'],
  ['Ein Feu|er|werk', 5, 'Ein / Feuerwerk'],
  ['TikTok-|Chal|lenge', 5, 'TikTok- / Challenge'],
  ['T-|Shirt-|Ver|lo|sung', 5, 'T-Shirt- / Verlosung'],
  ['プレイヤーを回復', 6.2, 'プレイヤーを / 回復'],
  ['「静かに」してください', 6.2, '「静かに」 / してください'],
  ['플레이어 회복하기', 5, '플레이어 / 회복하기'],
  ['Vent fa|vo|rable !', 5, 'Vent / favorable\u00a0!'],
  ['Ex|plo|sion !', 3.4, 'Explo- / sion\u00a0!'],
])('"%s" on lines of %d em: %s', (label, lineEm, lines) => {
  const box = { maxPx: 30, minPx: 30, roomAt: () => ({ lineEm, maxLines: 3 }) };
  expect(fitLines(marked(label), box, FONT).lines.map(shownLine).join(' / ')).toBe(lines);
});

test.each([
  ['Don|ner|wet|ter|be|schwö|rung für al|le', 2, 'Donnerwetterbe|schwörung für alle'],
  ['Don|ner|wet|ter|be|schwö|rung für al|le', 1, 'Donnerwetterbe…'],
  ['Überraschungsfeuerwerk für alle', 2, 'Überraschungsf|euerwerk für alle'],
])(
  'only the chosen breaks of "%s" stay on %d lines, and a cut ends the text itself',
  (label, maxLines, text) => {
    const roomAt = () => ({ lineEm: 8.2, maxLines });
    const { lines } = fitLines(marked(label), { maxPx: 30, minPx: 30, roomAt }, FONT);
    expect(joinLines(lines)).toBe(marked(text));
  },
);
