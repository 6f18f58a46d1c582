/*
 * Holds the banner page's icons and the small label that tells how far a setting reaches.
 */
import { iconSet } from '#launcher/kit/icons/drawing.tsx';
import * as shapes from '#launcher/kit/icons/shapes.ts';
import styles from './parts.module.css';

/**
 * The `h.01` segments in the second path have almost no length, so they show as dots only when
 * stroked with round or square caps.
 */
export const PALETTE = [
  'M12 3.5a8.5 8.5 0 0 0 0 17c1.4 0 2-1 1.6-2.1-.5-1.4.4-2.6 1.9-2.6h1.7a3.3 3.3 0 0 0 3.3-3.3c0-5-3.8-9-8.5-9z',
  'M7.7 12h.01M10 7.9h.01M14.8 8.1h.01',
];

/**
 * `grip` is computed: rows 6, 12 and 18 times columns 9 and 15 give six entries, from [9, 6, 1.6]
 * to [15, 18, 1.6].
 */
export const BneIcon = iconSet(
  {
    left: shapes.chevronLeft,
    right: shapes.chevronRight,
    down: shapes.chevronDown,
    up: shapes.chevronUp,
    check: shapes.check,
    plus: shapes.plus,
    palette: PALETTE,
    cards: shapes.cards,
    cast: shapes.cast,
    globe: shapes.globe,
    game: shapes.gamepad,
    eye: shapes.eye,
    eyeoff: shapes.eyeOff,
    click: 'M6 4.5l13 6.5-5.7 2-2.3 6z',
    lock: shapes.lock,
    warn: shapes.warning,
    info: shapes.info,
    sliders: shapes.sliders,
    portrait: [[7, 3, 10, 18, 2.5]],
    pause: shapes.pause,
    play: shapes.play,
    grip: [6, 12, 18].flatMap((y) => [9, 15].map((x) => [x, y, 1.6] as const)),
  },
  ['pause', 'play', 'grip'],
);

/** Says whose setting a panel holds: one game's, or all games'. */
export const Scope = ({ icon, text }: { icon: 'game' | 'globe'; text: string }) => (
  <span className={styles.scope} title={text}>
    <BneIcon name={icon} size={14} />
    <span className="ellipsis">{text}</span>
  </span>
);
