import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';

/** What menus and the pages of one game draw. */
export const QG_ICONS = {
  more: [{ path: 'M5.5 12h.01M12 12h.01M18.5 12h.01', strokeWidth: 3 }],
  restart: 'M4.5 12a7.5 7.5 0 1 0 2.3-5.4L4.3 9M4.3 4.5V9h4.5',
  trash:
    'M4.5 7h15M9.5 7V5.2c0-.7.5-1.2 1.2-1.2h2.6c.7 0 1.2.5 1.2 1.2V7M6.5 7l.8 11.2a2 2 0 0 0 2 1.8h5.4a2 2 0 0 0 2-1.8L17.5 7M10.2 11v5M13.8 11v5',
  copy: [
    [8.7, 8.7, 11.3, 11.3, 2.3],
    'M15.3 8.7V6.3A2.3 2.3 0 0 0 13 4H6.3A2.3 2.3 0 0 0 4 6.3V13a2.3 2.3 0 0 0 2.3 2.3h2.4',
  ],
  edit: 'M13.8 6.2l4 4M4.5 19.5l.9-4.3L15.7 4.9a2.3 2.3 0 0 1 3.2 0l.2.2a2.3 2.3 0 0 1 0 3.2L8.8 18.6z',
  import: 'M12 4v10.5M7.8 10.5l4.2 4.2 4.2-4.2M4.5 15v2.8A2.2 2.2 0 0 0 6.7 20h10.6a2.2 2.2 0 0 0 2.2-2.2V15',
  keyboard: [[3, 6, 18, 12, 2.3], 'M7 10h.01M10.3 10h.01M13.7 10h.01M17 10h.01M8.5 14h7'],
  wrench:
    'M16.1 4.6a5 5 0 0 0-6.2 5.9L4.4 16a2.55 2.55 0 0 0 3.6 3.6l5.5-5.5a5 5 0 0 0 5.9-6.2l-2.8 2.8-2.6-.7-.7-2.6z',
  folder:
    'M3.7 7.2a2 2 0 0 1 2-2h3.4a2 2 0 0 1 1.5.7l1.4 1.6h6.3a2 2 0 0 1 2 2v7.3a2 2 0 0 1-2 2H5.7a2 2 0 0 1-2-2z',
  pin: 'M12 20.5c4.3-4.2 6.5-7.6 6.5-10.3a6.5 6.5 0 0 0-13 0c0 2.7 2.2 6.1 6.5 10.3zM12 7.8a2.4 2.4 0 1 1 0 4.8 2.4 2.4 0 0 1 0-4.8z',
  wand: 'M4.5 19.5L14.5 9.5M12.3 7.3l4.4 4.4M17.5 3.5v3.4M15.8 5.2h3.4M19.5 12.5v2.5M18.3 13.7h2.5M8.5 4.5v2.5M7.3 5.7h2.5',
  broom: 'M19.5 4.5l-7 7M9.8 9.3l4.9 4.9M10.5 8.7c-2 2.6-4.4 4-7 4.3l7.5 7.5c.3-2.6 1.7-5 4.3-7M7.3 16.7l2-2',
  gear: [
    'M9.5 5.9L9.9 3.8h4.2l.4 2.1a6.6 6.6 0 0 1 1.5.9l2-.7 2.1 3.6-1.6 1.4a6.6 6.6 0 0 1 0 1.8l1.6 1.4-2.1 3.6-2-.7a6.6 6.6 0 0 1-1.5.9l-.4 2.1H9.9l-.4-2.1a6.6 6.6 0 0 1-1.5-.9l-2 .7-2.1-3.6 1.6-1.4a6.6 6.6 0 0 1 0-1.8L3.9 9.7 6 6.1l2 .7a6.6 6.6 0 0 1 1.5-.9z',
    [12, 12, 2.7],
  ],
  nodes: [
    [12, 5.5, 2.3],
    [5.8, 17.5, 2.3],
    [18.2, 17.5, 2.3],
    'M10.9 7.6l-4 7.8M13.1 7.6l4 7.8M8.2 17.5h7.6',
  ],
  stop: [[6, 6, 12, 12, 2.5]],
  x: 'M6.5 6.5l11 11M17.5 6.5l-11 11',
  air: [
    [12, 12, 1.8],
    'M8.3 15.7a5.2 5.2 0 0 1 0-7.4M15.7 8.3a5.2 5.2 0 0 1 0 7.4M5.4 18.6a9.3 9.3 0 0 1 0-13.2M18.6 5.4a9.3 9.3 0 0 1 0 13.2',
  ],
  info: [[12, 12, 8.5], 'M12 11.3v4.9M12 7.9h.01'],
  bulb: 'M9.3 17.2v-1.1c0-.8-.5-1.5-1.1-2.1a5.7 5.7 0 1 1 7.6 0c-.6.6-1.1 1.3-1.1 2.1v1.1zM10 20.3h4',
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

export const PlayGlyph = ({ size = 12 }: { size?: number }) => (
  <Glyph
    drawing="M6 4.3v15.4a1.3 1.3 0 0 0 2 1.1l12-7.7a1.3 1.3 0 0 0 0-2.2L8 3.2a1.3 1.3 0 0 0-2 1.1z"
    filled
    size={size}
  />
);

/** The handle by which a row is dragged. */
export const GripGlyph = () => (
  <svg viewBox="0 0 14 18" width={14} height={18} fill="currentColor" aria-hidden="true" focusable="false">
    {[4, 9, 14].flatMap((y) => [4.5, 9.5].map((x) => <circle key={`${x},${y}`} cx={x} cy={y} r={1.3} />))}
  </svg>
);

export const CoinGlyph = () => (
  <svg viewBox="0 0 14 14" width={14} height={14} aria-hidden="true" focusable="false">
    <circle cx="7" cy="7" r="6.5" fill="var(--coin)" />
    <circle cx="7" cy="7" r="4" fill="none" stroke="var(--coin-rim)" strokeWidth="1.3" />
  </svg>
);
