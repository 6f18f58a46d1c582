/*
 * Maps icon names to drawings in two sets, one for outlines and one for filled shapes, and draws
 * either through `Glyph` at size 24. The set that holds a name decides its style, so callers pass
 * only the name.
 */
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of the support page and the bug report. */
const OUTLINES = {
  bolt: shapes.bolt,
  down: shapes.chevronDown,
  up: shapes.chevronUp,
  left: shapes.chevronLeft,
  right: shapes.chevronRight,
  check: shapes.check,
  info: shapes.info,
  chat: shapes.chat,
  ext: shapes.externalLink,
  bug: shapes.bug,
  plus: shapes.plus,
  wand: shapes.wand,
  image: shapes.image,
  send: shapes.send,
  lock: shapes.lock,
  bell: shapes.bell,
  reply: shapes.reply,
  copy: shapes.copy,
  x: shapes.x,
  pen: shapes.edit,
  clock: shapes.clock,
  person: shapes.user,
  warn: shapes.warning,
} satisfies Drawings;
/**
 * `boltFill` has the same shape as `bolt`; only its place in this set makes it solid.
 */
const FILLED = { discord: shapes.discord, boltFill: shapes.bolt } satisfies Drawings;

export type SupIconName = keyof typeof OUTLINES | keyof typeof FILLED;

export const SupIcon = ({ name, className }: { name: SupIconName; className?: string }) => {
  // Nothing found here both sends the lookup on to `OUTLINES` and turns `filled` off.
  const filled = drawingOf(FILLED, name);
  return (
    <Glyph
      drawing={filled ?? drawingOf(OUTLINES, name)}
      filled={Boolean(filled)}
      size={24}
      className={className}
    />
  );
};
