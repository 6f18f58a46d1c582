/*
 * Collects the drawings of the webhooks page under short names, and builds from them an icon
 * component and a small-print line that takes its icon by name.
 */
import { TRIGGER_SHAPES } from '#launcher/features/pickers/triggers/trigger-shapes.ts';
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import type { SmallPrintProps } from '#launcher/kit/small-print.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';

/** A trigger's name is also the name of its icon. */
const DRAWINGS = {
  arrow: shapes.arrowRight,
  bolt: shapes.bolt,
  bulb: shapes.bulb,
  chat_command: TRIGGER_SHAPES.chat_command,
  check: shapes.check,
  code: 'M8.5 7.5 4 12l4.5 4.5M15.5 7.5 20 12l-4.5 4.5M13.3 5l-2.6 14',
  copy: shapes.copy,
  edit: shapes.edit,
  eye: shapes.eye,
  eyeoff: shapes.eyeOff,
  follower: TRIGGER_SHAPES.follower,
  gift: TRIGGER_SHAPES.gift,
  globe: shapes.globe,
  hook: shapes.webhook,
  link: shapes.link,
  list: shapes.layers,
  minus: shapes.minus,
  more: shapes.more,
  note: shapes.music,
  pc: shapes.monitor,
  play: shapes.play,
  plug: 'M9 3v4.5M15 3v4.5M6 7.5h12V11a6 6 0 0 1-12 0zM12 17v4',
  plus: shapes.plus,
  right: shapes.chevronRight,
  share: TRIGGER_SHAPES.share,
  sheet: [[4, 4, 16, 16, 2], 'M4 9.5h16M4 14.8h16M10 4v16'],
  trash: shapes.trash,
  upload: shapes.upload,
  warn: shapes.warning,
  x: shapes.x,
} as const;

/**
 * Derived from the drawings, so a name without a drawing fails to compile, and removing a drawing
 * flags the places that still use its name.
 */
export type WhIconName = keyof typeof DRAWINGS;
export const WhIcon = iconSet(DRAWINGS, ['play']);

/**
 * The props are spread after the icon, so their type leaves out the original icon prop; otherwise
 * a passed one would replace the drawing chosen by name.
 */
export const Hint = ({ icon, ...hint }: Omit<SmallPrintProps, 'icon'> & { icon: WhIconName }) => (
  <SmallPrint icon={<WhIcon name={icon} size={15} />} {...hint} />
);
