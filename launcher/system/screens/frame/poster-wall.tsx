import { useState } from 'react';
import type { ShowcaseGame } from '#launcher/data/showcase.ts';
import { readShowcase, showcasePoster } from '#launcher/data/showcase.ts';
import { cx } from '#shared/cx.ts';
import styles from './poster-wall.module.css';

const COLUMNS = 9;
const ROWS = 4;

/** Spreads the posters so that equal ones lie apart. */
const wallColumns = (posters: readonly string[]): string[][] =>
  Array.from({ length: COLUMNS }, (_, column) =>
    Array.from({ length: ROWS }, (_, row) => posters[(column * 5 + row * 3) % posters.length] ?? ''),
  );

interface Props {
  /** Left out, it shows the games that the streamer saw last. */
  games?: readonly ShowcaseGame[];
  tone?: 'warm' | 'mono';
}

/** The games' posters as a far-away background. */
export function PosterWall({ games, tone = 'warm' }: Props) {
  const [remembered] = useState(() => (games ? [] : readShowcase()));
  // Without a network only some of them are at hand.
  const [missing, setMissing] = useState<readonly string[]>([]);
  const posters = (games ?? remembered)
    .flatMap((game) => showcasePoster(game) ?? [])
    .filter((poster) => !missing.includes(poster));
  if (!posters.length) return null;
  return (
    <div className={cx(styles.wall, styles[tone])} aria-hidden>
      <div>
        {wallColumns(posters).map((column, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the columns never change places.
          <div key={index}>
            {column.map((poster, row) => (
              <img
                // biome-ignore lint/suspicious/noArrayIndexKey: one poster stands in several places.
                key={row}
                src={poster}
                alt=""
                draggable={false}
                onError={() => setMissing((known) => [...known, poster])}
              />
            ))}
          </div>
        ))}
      </div>
    </div>
  );
}
