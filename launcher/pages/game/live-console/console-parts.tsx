import type { ReactNode } from 'react';
import { Glyph } from '#launcher/kit/icons/drawing.tsx';
import { onAir } from '#launcher/kit/icons/shapes.ts';
import styles from './live-console.module.css';

export type EmblemTone = 'neutral' | 'warn' | 'bad' | 'live';

/** What the console's sentences set in bold. A type, so that it passes for `rich`'s record. */
export type BoldWords = { handle: ReactNode; events: ReactNode; game: ReactNode };

export const Emblem = ({ tone }: { tone: EmblemTone }) => (
  <span className={styles.emblem} data-tone={tone}>
    <Glyph drawing={onAir} size={24} />
  </span>
);
