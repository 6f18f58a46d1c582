import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import { QG_ICONS } from './game-icons.tsx';
import { PATHS as PAGE_ICONS } from './launcher-icons.tsx';
import { FILL, STROKE } from './screen-icons.tsx';

/** What the window's bar, its menus and notices draw. */
const PATHS = {
  air: QG_ICONS.air,
  restart: QG_ICONS.restart,
  edit: QG_ICONS.edit,
  lock: PAGE_ICONS.lock,
  diamond: PAGE_ICONS.diamond,
  x: QG_ICONS.x,
  info: QG_ICONS.info,
  spark: STROKE.spark,
  mega: 'M4 10v4a1 1 0 0 0 1 1h2.5l9 4.2V4.8L7.5 9H5a1 1 0 0 0-1 1zM7.5 15l1.2 4.5h2.6L10.3 16M19.5 9.5a4 4 0 0 1 0 5',
  alert: STROKE.alert,
  wifioff: STROKE.wifiOff,
  check: PAGE_ICONS.check,
  down: PAGE_ICONS.chevdown,
  right: PAGE_ICONS.chevright,
  plus: PAGE_ICONS.plus,
  search: PAGE_ICONS.search,
  gear: QG_ICONS.gear,
  hook: PAGE_ICONS.webhook,
  help: PAGE_ICONS.help,
  out: PAGE_ICONS.logout,
  ext: STROKE.ext,
  discord: FILL.discord,
  wheel: [
    [12, 12, 8.5],
    [12, 12, 2],
    'M12 3.5V10M12 14v6.5M3.5 12H10M14 12h6.5M6 6l4.6 4.6M13.4 13.4L18 18M18 6l-4.6 4.6M10.6 13.4L6 18',
  ],
  cards: [[8.5, 4, 11, 14, 2.2], 'M5.5 7.5l-1.3.5a1.5 1.5 0 0 0-.9 1.9l3.4 9.3a1.5 1.5 0 0 0 1.9.9l3-1.1'],
} satisfies Drawings;

export type CxIconName = keyof typeof PATHS;

export const CxIcon = ({ name, size = 18 }: { name: CxIconName; size?: number }) => (
  <Glyph drawing={drawingOf(PATHS, name)} filled={name === 'discord'} size={size} />
);

export const LuckyKindIcon = ({ kind }: { kind: string }) => (
  <CxIcon name={kind === 'wheel' ? 'wheel' : 'cards'} />
);
