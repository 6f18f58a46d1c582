/*
 * Turns a typed name into an outline icon: the name picks a shared shape from the map, and `Glyph`
 * draws it at 20 unless told otherwise. Names belong to this set alone, so the same word can mean
 * another shape elsewhere: `alert` is a circle here and a triangle in the window bar's set.
 */
import type { Drawings } from './drawing.tsx';
import { drawingOf, Glyph } from './drawing.tsx';
import * as shapes from './shapes.ts';

/** Icons of the pages. */
const PATHS = {
  home: shapes.home,
  games: shapes.gamepad,
  sound: shapes.sound,
  layers: shapes.layers,
  music: shapes.music,
  chat: shapes.chat,
  help: shapes.help,
  settings: shapes.sliders,
  swap: shapes.swap,
  check: shapes.check,
  alert: shapes.alertCircle,
  chevright: shapes.chevronRight,
  chevdown: shapes.chevronDown,
  chevleft: shapes.chevronLeft,
  chevup: shapes.chevronUp,
  crown: shapes.crown,
  external: shapes.arrowUpRight,
  search: shapes.search,
  close: shapes.x,
  diamond: shapes.diamond,
  userplus: shapes.userPlus,
  plus: shapes.plus,
  gift: shapes.gift,
  bolt: shapes.bolt,
  ghost: shapes.ghost,
  heart: shapes.heart,
  users: shapes.users,
  share: shapes.share,
  star: shapes.star,
  webhook: shapes.webhook,
  support: shapes.supportChat,
  logout: shapes.logout,
  lock: shapes.lock,
} satisfies Drawings;
/**
 * Follows the map's keys, so removing an entry makes its callers fail to compile.
 */
export type QlIconName = keyof typeof PATHS;

export const QlIcon = ({
  name,
  size = 20,
  className,
}: {
  name: QlIconName;
  size?: number;
  className?: string;
}) => <Glyph drawing={drawingOf(PATHS, name)} size={size} className={className} />;
