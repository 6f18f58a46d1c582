/*
 * Maps the short names of one icon set to shared shapes and draws the chosen one through `Glyph`.
 * `satisfies` checks the map yet keeps its literal keys, so the name type follows from it.
 */
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of the window bar, its menus and notices. */
const PATHS = {
  air: shapes.onAir,
  restart: shapes.restart,
  edit: shapes.edit,
  lock: shapes.lock,
  diamond: shapes.diamond,
  x: shapes.x,
  info: shapes.info,
  spark: shapes.spark,
  mega: shapes.megaphone,
  alert: shapes.warning,
  wifioff: shapes.wifiOff,
  check: shapes.check,
  down: shapes.chevronDown,
  right: shapes.chevronRight,
  plus: shapes.plus,
  search: shapes.search,
  gear: shapes.gear,
  hook: shapes.webhook,
  help: shapes.help,
  out: shapes.logout,
  ext: shapes.externalLink,
  discord: shapes.discord,
  wheel: shapes.wheel,
  cards: shapes.cards,
} satisfies Drawings;

export type CxIconName = keyof typeof PATHS;

/**
 * The `discord` logo is a silhouette, so it alone is filled.
 */
export const CxIcon = ({ name, size = 18 }: { name: CxIconName; size?: number }) => (
  <Glyph drawing={drawingOf(PATHS, name)} filled={name === 'discord'} size={size} />
);

/**
 * Any kind but `wheel`, unknown ones too, shows the cards.
 */
export const LuckyKindIcon = ({ kind }: { kind: string }) => (
  <CxIcon name={kind === 'wheel' ? 'wheel' : 'cards'} />
);
