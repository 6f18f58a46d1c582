/*
 * Builds the icon component of the overlay pages by handing iconSet a map from names to drawings.
 * Some entries reuse the launcher's common shapes, others are drawn in place as SVG path strings
 * or as lists that mix number arrays with paths. The type of the names is read off the finished
 * component, so no second list has to be kept in step.
 */
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';

/**
 * heart and heartFill use the same shape; what sets them apart is that heartFill is named in the
 * second argument.
 */
export const OvlIcon = iconSet(
  {
    arrow: shapes.arrowRight,
    ban: [[12, 12, 8.5], 'M6 6l12 12'],
    check: shapes.check,
    clock: shapes.clock,
    coin: [[12, 12, 8.5], [12, 12, 5], 'M12 10.2v3.6'],
    crown: shapes.crown,
    dots: shapes.more,
    dup: [
      [8.5, 8.5, 12, 12, 2.4],
      'M15.5 5a2 2 0 0 0-2-1.5h-8a2 2 0 0 0-2 2v8a2 2 0 0 0 1.5 2M14.5 12v5M12 14.5h5',
    ],
    edit: shapes.edit,
    flag: 'M5.5 21V4M5.5 4.5h13l-3 4.3 3 4.2h-13',
    flame:
      'M12.5 3.2c.4 3.6 5.8 6 5.8 11.2a6.3 6.3 0 0 1-12.6 0c0-1.9.8-3.3 2-4.6.3 1.2.9 2 1.8 2.4-.4-3.6.6-6.8 3-9z',
    follow: shapes.userPlus,
    gift: shapes.gift,
    grid: [[4, 4, 16, 16, 2.4], 'M12 4v16M4 12h16'],
    heart: shapes.heart,
    heartFill: shapes.heart,
    image: shapes.image,
    layers: shapes.layers,
    lock: shapes.lock,
    monitor: [[3.5, 4.5, 17, 11.5, 2.2], 'M8.5 20h7M12 16v4'],
    pad: shapes.gamepad,
    play: shapes.play,
    plus: shapes.plus,
    restart: shapes.restart,
    right: shapes.chevronRight,
    share: shapes.share,
    spark: shapes.spark,
    stop: shapes.stop,
    trash: shapes.trash,
    trophy:
      'M7.5 4h9v5.5a4.5 4.5 0 0 1-9 0zM7.5 6H4v1a4 4 0 0 0 3.8 4M16.5 6H20v1a4 4 0 0 1-3.8 4M12 14v6M8.3 20h7.4',
    wand: shapes.wand,
    x2: 'M3.5 10l6 7M9.5 10l-6 7M13.5 9.8a3.2 3.2 0 1 1 5.6 2.2l-5.4 5h6.8',
  },
  ['heartFill'],
);

export type OvlIconName = Parameters<typeof OvlIcon>[0]['name'];
