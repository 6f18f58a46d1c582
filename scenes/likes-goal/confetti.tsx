/*
 * Draws a burst of small coloured pieces from a fixed table, so every celebration looks the same.
 * Each piece hands its flight to the style sheet as a custom property.
 */
import type { CSSProperties } from 'react';
import styles from './bar.module.css';

/**
 * The x offset is also the React key, so no two rows may share one.
 */
const CONFETTI_PARTICLES: [
  x: number,
  y: number,
  turn: number,
  color: string,
  size: number,
  delayMs: number,
][] = [
  [-120, 70, 540, '#ff0050', 9, 0],
  [-90, 120, -360, '#ff6b00', 7, 30],
  [-60, 40, 720, '#5865f2', 8, 10],
  [-30, 150, 300, '#57f287', 10, 50],
  [0, 90, -540, '#fee75c', 7, 0],
  [30, 140, 480, '#eb459e', 9, 40],
  [60, 60, -300, '#ffffff', 6, 20],
  [90, 120, 660, '#ff0050', 8, 60],
  [120, 80, -420, '#5865f2', 7, 10],
  [-150, 110, 360, '#ff6b00', 6, 70],
  [150, 100, -600, '#57f287', 8, 30],
  [-45, -20, 240, '#fee75c', 7, 0],
  [45, -10, -240, '#eb459e', 8, 20],
  [15, 160, 420, '#ffffff', 6, 50],
];

/**
 * The cast is needed because CSSProperties does not know custom properties. Pieces are flat but at
 * least 3 pixels high: size 10 gives 5, size 6 gives 3.
 */
export const CelebrateConfetti = () => (
  <div className={styles.confetti} aria-hidden>
    {CONFETTI_PARTICLES.map(([x, y, turn, color, size, delayMs]) => (
      <i
        key={x}
        style={
          {
            '--flight': `translate(${x}px, ${y}px) rotate(${turn}deg)`,
            width: size,
            height: Math.max(3, Math.round(0.45 * size)),
            background: color,
            animationDelay: `${delayMs}ms`,
          } as CSSProperties
        }
      />
    ))}
  </div>
);
