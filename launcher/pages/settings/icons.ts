/*
 * Builds the one icon component that the settings page and its panels draw from. Most names point
 * at shared shapes; the rest are drawn here as path strings or lists of numbers. The exported type
 * is read back from the component, so other files can take an icon name as a checked prop.
 */
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

export const SettingsIcon = iconSet(
  {
    arrow: shapes.arrowRight,
    bolt: shapes.bolt,
    chat: shapes.chat,
    check: shapes.check,
    cloud: shapes.cloud,
    crown: shapes.crown,
    discord: shapes.discord,
    door: 'M6 21V4.5A1.5 1.5 0 0 1 7.5 3h9A1.5 1.5 0 0 1 18 4.5V21M3 21h18M14.5 12v1',
    down: shapes.chevronDown,
    edit: shapes.edit,
    ext: shapes.externalLink,
    game: shapes.gamepad,
    globe: shapes.globe,
    head: ['M4 15v-3a8 8 0 0 1 16 0v3', [4, 14, 4, 6, 1.5], [16, 14, 4, 6, 1.5]],
    info: shapes.info,
    layers: shapes.layers,
    lock: shapes.lock,
    pc: [[3, 4, 18, 12, 2], 'M9 20h6M12 16v4'],
    play: shapes.play,
    refresh: shapes.sync,
    right: shapes.chevronRight,
    search: shapes.search,
    spark: shapes.spark,
    speaker: shapes.sound,
    timer: [[12, 13.5, 7.5], 'M12 9.5v4l2.5 1.5M9.5 3h5'],
    user: shapes.user,
    warn: shapes.warning,
    waves: 'M4 10v4M8 7v10M12 4v16M16 8v8M20 10.5v3',
  },
  ['discord', 'play'],
);

/**
 * Derived from the component's props rather than written out, so it follows whatever names the
 * component accepts.
 */
export type SettingsIconName = Parameters<typeof SettingsIcon>[0]['name'];
