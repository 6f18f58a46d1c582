/*
 * Draws the icons of one set at a fixed size of 18, with the class `qp-i` on each. A name selects
 * both the drawing and its style: the map gives the shape, and the `FILLED` set says whether it is
 * solid, so a solid shape has to be listed in both.
 */
import { cx } from '#shared/cx.ts';
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of sheets, dialogs and popovers. */
const PATHS = {
  x: shapes.x,
  check: shapes.check,
  right: shapes.chevronRight,
  down: shapes.chevronDown,
  arrow: shapes.arrowRight,
  swap: shapes.swap,
  note: shapes.music,
  hook: shapes.webhook,
  scare: shapes.ghost,
  gift: shapes.gift,
  globe: shapes.globe,
  link: shapes.link,
  shield: shapes.shield,
  info: shapes.info,
  warn: shapes.warning,
  server: shapes.server,
  doc: shapes.doc,
  ext: shapes.externalLink,
  spark: shapes.spark,
  lock: shapes.lock,
  edit: shapes.edit,
  refresh: shapes.refresh,
  play: shapes.play,
  search: shapes.search,
  folder: shapes.folder,
  trash: shapes.trash,
  plus: shapes.plus,
  copy: shapes.copy,
  pause: shapes.pause,
  bolt: shapes.boltSolid,
} satisfies Drawings;
export type PopIconName = keyof typeof PATHS;

/**
 * Built from icon names, so a misspelt entry fails to compile.
 */
const FILLED: ReadonlySet<string> = new Set<PopIconName>(['bolt', 'pause']);

export const PopIcon = ({ name, className }: { name: PopIconName; className?: string }) => (
  <Glyph
    drawing={drawingOf(PATHS, name)}
    filled={FILLED.has(name)}
    size={18}
    className={cx('qp-i', className)}
  />
);
