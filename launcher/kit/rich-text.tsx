import type { ReactNode } from 'react';
import { Fragment } from 'react';

/** Stands for an element while a sentence is looked up; no text contains it. */
export const SLOT_MARK = '\0';

const inOrder = (pieces: ReactNode[]): ReactNode =>
  pieces.map((piece, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never change places.
    <Fragment key={index}>{piece}</Fragment>
  ));

/** A looked-up text with elements in place of some `{placeholders}`. */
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

/** Values for a sentence in which elements will stand; `withSlots` puts them there. */
export const slotParams = (nodes: Record<string, ReactNode>): Record<string, string> =>
  Object.fromEntries(Object.keys(nodes).map((name) => [name, SLOT_MARK + name + SLOT_MARK]));

export const withSlots = (text: string, nodes: Record<string, ReactNode>): ReactNode =>
  inOrder(
    text
      .split(SLOT_MARK)
      .map((piece, index) => (index % 2 && Object.hasOwn(nodes, piece) ? nodes[piece] : piece)),
  );

const bold = (piece: string) => <b>{piece}</b>;

/** Shows the runs between `**` in bold. */
export const Rich = ({ text }: { text: string }) => (
  <span>{inOrder(text.split('**').map((piece, index) => (index % 2 ? bold(piece) : piece)))}</span>
);
