/*
 * Checks how elements are put into translated sentences, by rendering each result to static markup
 * and comparing the strings. The cases go from single placeholders through marked slots to `Rich`,
 * which combines bold runs with slots. Slot cases run `t` first, as real callers do, because the
 * marks have to survive translation.
 */
import type { ReactNode } from 'react';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { plain, Rich, rich, SLOT_MARK, slotParams, withSlot, withSlots } from './rich-text.tsx';
import { t } from './text.ts';

const game = <b>Rust Harbor</b>;
/**
 * `slotParams` takes the names from here and `withSlots` looks them up again, so both must get the
 * same object.
 */
const slots = { test: <i>Test</i>, row: <i>row</i> };

// An unclosed `**` makes the rest bold: "**Two** of **three" splits into "", "Two", " of " and
// "three", and the pieces at odd positions are bold. In the last case `plain` swaps the asterisks
// for a lookalike and drops the marks, so the name "row" stays text although a node has that name.
test.each<[string, ReactNode, string]>([
  ['a placeholder', rich('Now in {game}, {who}', { game }), 'Now in <b>Rust Harbor</b>, {who}'],
  ['one slot', withSlot(t('Set to: {game}!', { game: SLOT_MARK }), game), 'Set to: <b>Rust Harbor</b>!'],
  ['no slot', withSlot('Set', game), 'Set'],
  [
    'named slots that changed places',
    withSlots(t('{row}: press {test}', slotParams(slots)), slots),
    '<i>row</i>: press <i>Test</i>',
  ],
  ['a slot without its element', withSlots(t('Press {x}', slotParams({ x: 1 })), {}), 'Press x'],
  ['bold runs', <Rich key="" text="**Two** of **three" />, '<span><b>Two</b> of <b>three</b></span>'],
  [
    'a node in a bold run, beside a name that imitates both',
    <Rich
      key=""
      text={t('**{test}** for {name}', { ...slotParams(slots), name: plain('**\0row\0') })}
      nodes={slots}
    />,
    '<span><b><i>Test</i></b> for ∗∗row</span>',
  ],
])('puts elements into a sentence: %s', (_, node, markup) => {
  expect(renderToStaticMarkup(node)).toBe(markup);
});
