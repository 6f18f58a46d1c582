/*
 * Gives the editor its own set of icon names, most of them pointing to shapes of the kit, so that
 * components ask `EditorIcon` for a name and needn't import shapes.
 */
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

/**
 * Shared by both banner icons, so their outlines stay the same.
 */
const CARD = [3.5, 6, 17, 12, 2.6] as const;

export const EditorIcon = iconSet(
  {
    arrow: shapes.arrowRight,
    banner: [CARD, 'M7.5 14.2h6'],
    bannerOff: [CARD, 'M4 4l16 16'],
    bolt: shapes.bolt,
    check: shapes.check,
    close: shapes.x,
    dice: shapes.dice,
    down: shapes.chevronDown,
    edit: shapes.edit,
    gift: shapes.gift,
    key: shapes.keyboard,
    left: shapes.chevronLeft,
    more: shapes.more,
    note: shapes.music,
    out: shapes.arrowUpRight,
    play: shapes.play,
    plus: shapes.plus,
    right: shapes.chevronRight,
    sort: shapes.sort,
    stop: shapes.stop,
    up: shapes.chevronUp,
  },
  ['play', 'stop'],
);
