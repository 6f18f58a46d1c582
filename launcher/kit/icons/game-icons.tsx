/*
 * Draws one set of outline icons from shared shapes, plus three glyphs with their own geometry.
 * Named icons go through `drawingOf` to `Glyph`, and the name type is derived from the map's keys.
 * The grip and the coin build their own `svg`, since their view boxes are smaller than the grid of
 * 24.
 */
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of menus and the game page. */
const QG_ICONS = {
  more: shapes.more,
  restart: shapes.restart,
  trash: shapes.trash,
  copy: shapes.copy,
  edit: shapes.edit,
  import: shapes.importTray,
  keyboard: shapes.keyboard,
  wrench: shapes.wrench,
  folder: shapes.folder,
  pin: shapes.pin,
  wand: shapes.wand,
  broom: shapes.broom,
  gear: shapes.gear,
  nodes: shapes.nodes,
  stop: shapes.stop,
  x: shapes.x,
  air: shapes.onAir,
  info: shapes.info,
  bulb: shapes.bulb,
} satisfies Drawings;
export type QgIconName = keyof typeof QG_ICONS;

interface Props {
  name: QgIconName;
  size?: number;
  className?: string;
}

export const QgIcon = ({ name, size = 18, className }: Props) => (
  <Glyph drawing={drawingOf(QG_ICONS, name)} size={size} className={className} />
);

/**
 * The corners are rounded in the path itself, as a filled glyph gets no stroke to round them.
 */
export const PlayGlyph = ({ size = 12 }: { size?: number }) => (
  <Glyph
    drawing="M6 4.3v15.4a1.3 1.3 0 0 0 2 1.1l12-7.7a1.3 1.3 0 0 0 0-2.2L8 3.2a1.3 1.3 0 0 0-2 1.1z"
    filled
    size={size}
  />
);

/** A row's drag handle. */
export const GripGlyph = () => (
  <svg viewBox="0 0 14 18" width={14} height={18} fill="currentColor" aria-hidden="true" focusable="false">
    {[4, 9, 14].flatMap((y) => [4.5, 9.5].map((x) => <circle key={`${x},${y}`} cx={x} cy={y} r={1.3} />))}
  </svg>
);

/**
 * Both colours come from custom properties, so the coin does not follow the text colour.
 */
export const CoinGlyph = () => (
  <svg viewBox="0 0 14 14" width={14} height={14} aria-hidden="true" focusable="false">
    <circle cx="7" cy="7" r="6.5" fill="var(--coin)" />
    <circle cx="7" cy="7" r="4" fill="none" stroke="var(--coin-rim)" strokeWidth="1.3" />
  </svg>
);
