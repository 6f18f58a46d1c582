import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import { FILL } from './screen-icons.tsx';

const BOLT = 'M13 3.3L5.3 13.3h5.6L10 20.7l8.7-10.5h-5.9z';

/** What the support page and the bug report draw. */
const OUTLINES = {
  bolt: BOLT,
  down: 'M6.5 9.5L12 15l5.5-5.5',
  up: 'M6.5 14.5L12 9l5.5 5.5',
  left: 'M14.5 6.5L9 12l5.5 5.5',
  right: 'M9.5 6.5L15 12l-5.5 5.5',
  check: 'M5 12.5l4.5 4.5L19 7.5',
  info: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM12 11.2v5M12 7.8h.01',
  chat: 'M6.3 4.8h11.4A2.3 2.3 0 0 1 20 7.1v7.6a2.3 2.3 0 0 1-2.3 2.3H11l-4.3 3.5V17h-.4A2.3 2.3 0 0 1 4 14.7V7.1a2.3 2.3 0 0 1 2.3-2.3z',
  ext: 'M10 5H7a2.2 2.2 0 0 0-2.2 2.2V17A2.2 2.2 0 0 0 7 19.2h9.8A2.2 2.2 0 0 0 19 17v-3M14 4.5h5.5V10M19.2 4.8L11.5 12.5',
  bug: 'M8 9.5h8v5a4 4 0 0 1-8 0zM9 9.5a3 3 0 0 1 6 0M8 12H4M20 12h-4M8.3 16.5L5 18.5M15.7 16.5l3.3 2M8.3 10L5.5 7.5M15.7 10l2.8-2.5M12 9.5v9',
  plus: 'M12 5v14M5 12h14',
  wand: 'M5 19L15.5 8.5M13.5 6.5l4 4M18 3.5v3M16.5 5h3M6.5 5.5v2.5M5.3 6.8h2.5M18.5 15v2.5M17.3 16.3h2.5',
  image:
    'M5.5 5h13A1.5 1.5 0 0 1 20 6.5v11a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 4 17.5v-11A1.5 1.5 0 0 1 5.5 5zM4.5 16.5l4.5-4.5 3.5 3.5 2.5-2.5 4.5 4M15.5 9h.01',
  send: 'M20 4L10.5 13.5M20 4l-6 16.5-3.5-7L3.5 10z',
  lock: 'M7 10.8h10a1.8 1.8 0 0 1 1.8 1.8v5.6A1.8 1.8 0 0 1 17 20H7a1.8 1.8 0 0 1-1.8-1.8v-5.6A1.8 1.8 0 0 1 7 10.8zM8.3 10.8V7.8a3.7 3.7 0 0 1 7.4 0v3',
  bell: 'M6.5 16.5V11a5.5 5.5 0 0 1 11 0v5.5l1.5 1.5H5zM10 20.5h4',
  reply: 'M9.5 6L4.5 11l5 5M4.5 11H14a5.5 5.5 0 0 1 5.5 5.5V18',
  copy: 'M9.5 8.5h9A1.5 1.5 0 0 1 20 10v8.5a1.5 1.5 0 0 1-1.5 1.5h-9A1.5 1.5 0 0 1 8 18.5V10a1.5 1.5 0 0 1 1.5-1.5zM5 15.5A1.5 1.5 0 0 1 4 14V5.5A1.5 1.5 0 0 1 5.5 4H14a1.5 1.5 0 0 1 1.5 1',
  x: 'M7 7l10 10M17 7L7 17',
  pen: 'M5 19l1-4L16.5 4.5a2 2 0 0 1 3 3L9 18zM14.5 6.5l3 3',
  clock: 'M12 3.5a8.5 8.5 0 1 1 0 17 8.5 8.5 0 0 1 0-17zM12 7.5V12l3 2',
  person: 'M12 4.5a3.7 3.7 0 1 1 0 7.4 3.7 3.7 0 0 1 0-7.4zM5 19.5a7 7 0 0 1 14 0',
  warn: 'M10.6 4.6L3 17.7a1.6 1.6 0 0 0 1.4 2.4h15.2a1.6 1.6 0 0 0 1.4-2.4L13.4 4.6a1.6 1.6 0 0 0-2.8 0zM12 9.7v4M12 16.9h.01',
} satisfies Drawings;
const FILLED = { discord: FILL.discord, boltFill: BOLT } satisfies Drawings;

export type SupIconName = keyof typeof OUTLINES | keyof typeof FILLED;

export const SupIcon = ({ name, className }: { name: SupIconName; className?: string }) => {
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
