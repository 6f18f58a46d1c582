/*
 * Draws one set of icons at a fixed size of 18, where the map a name sits in decides its style:
 * shapes in `STROKE` are outlined, logos in `FILL` are solid. The component asks `FILL` first and
 * falls back to `STROKE`, so a name belongs in one map only; in both, the filled one would win.
 * Names are local: `refresh` is the two-arrow `sync` shape here, not `shapes.refresh`.
 */
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of the full-window screens, panel states and sign-in. */
const STROKE = {
  down: shapes.chevronDown,
  check: shapes.check,
  x: shapes.x,
  arrow: shapes.arrowRight,
  chev: shapes.chevronRight,
  left: shapes.chevronLeft,
  mail: shapes.mail,
  lock: shapes.lock,
  eye: shapes.eye,
  eyeOff: shapes.eyeOff,
  refresh: shapes.sync,
  reload: shapes.reloadWindow,
  dl: shapes.download,
  info: shapes.info,
  bang: shapes.bang,
  alert: shapes.warning,
  caps: shapes.capsLock,
  key: shapes.key,
  ext: shapes.externalLink,
  wifiOff: shapes.wifiOff,
  wifi: shapes.wifi,
  clock: shapes.clock,
  cloud: shapes.cloud,
  cloudOk: shapes.cloudOk,
  cloudAlert: shapes.cloudAlert,
  logout: shapes.logout,
  shield: shapes.shield,
  doc: shapes.doc,
  copy: shapes.copy,
  power: shapes.power,
  enter: shapes.enter,
  server: shapes.server,
  wrench: shapes.wrench,
  cal: shapes.calendar,
  spark: shapes.spark,
  gift: shapes.gift,
  lib: shapes.library,
  swap: shapes.swap,
  bug: shapes.bug,
  kb: shapes.keyboard,
  inbox: shapes.inbox,
  dice: shapes.dice,
  plus: shapes.plus,
  user: shapes.user,
} satisfies Drawings;

/** The application's logo, and those of external services. */
const FILL = {
  bolt: shapes.boltSolid,
  tiktok: shapes.tiktok,
  discord: shapes.discord,
} satisfies Drawings;
export type QsIconName = keyof typeof STROKE | keyof typeof FILL;

export function QsIcon({ name, className }: { name: QsIconName; className?: string }) {
  // `undefined` for an outline name, which selects both the other map and the outline style.
  const mark = drawingOf(FILL, name);
  return (
    <Glyph drawing={mark ?? drawingOf(STROKE, name)} filled={Boolean(mark)} size={18} className={className} />
  );
}
