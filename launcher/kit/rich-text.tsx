import type { ReactNode } from 'react';
import { Fragment } from 'react';

/** Marks an element's place during translation; no text contains it. */
export const SLOT_MARK = '\0';

const inOrder = (pieces: ReactNode[]): ReactNode =>
  pieces.map((piece, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never change places.
    <Fragment key={index}>{piece}</Fragment>
  ));

/** A translated text with elements in place of some `{placeholders}`. */
export const rich = (text: string, elements: Record<string, ReactNode>): ReactNode =>
  inOrder(
    text.split(/(\{\w+\})/).map((piece) => {
      const name = piece.slice(1, -1);
      return piece.startsWith('{') && Object.hasOwn(elements, name) ? elements[name] : piece;
    }),
  );

/** Puts one element where `SLOT_MARK` was passed as a value. */
export function withSlot(text: string, node: ReactNode): ReactNode {
  const at = text.indexOf(SLOT_MARK);
  return at < 0 ? text : inOrder([text.slice(0, at), node, text.slice(at + 1)]);
}

/** Placeholder values for a sentence with elements; `withSlots` fills them in. */
export const slotParams = (nodes: Record<string, ReactNode>): Record<string, string> =>
  Object.fromEntries(Object.keys(nodes).map((name) => [name, SLOT_MARK + name + SLOT_MARK]));

export const withSlots = (text: string, nodes: Record<string, ReactNode>): ReactNode =>
  inOrder(
    text
      .split(SLOT_MARK)
      .map((piece, index) => (index % 2 && Object.hasOwn(nodes, piece) ? nodes[piece] : piece)),
  );

const bold = (run: ReactNode) => <b>{run}</b>;

/** Makes a name or a message safe to fill into a `Rich` text: it can neither begin a bold run nor place a node. */
export const plain = (text: string): string => text.replaceAll('*', '∗').replaceAll(SLOT_MARK, '');

/** Shows the runs between `**` in bold, and `nodes` where `slotParams` put their names. */
export function Rich({ text, nodes }: { text: string; nodes?: Record<string, ReactNode> }) {
  const runs = text.split('**').map((run) => (nodes ? withSlots(run, nodes) : run));
  return <span>{inOrder(runs.map((run, index) => (index % 2 ? bold(run) : run)))}</span>;
}
