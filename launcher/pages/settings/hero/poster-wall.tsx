/*
 * Draws a decorative row of game posters with a line below that counts the games. The wall element
 * is held in state and measured, its height sets the poster width, and fitPosters turns the
 * leftover width into a count and a gap. That count cuts the games list, so the row follows the
 * wall's size.
 */
import { useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { tCount } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { SettingsIcon } from '../icons.ts';
import styles from './poster-wall.module.css';

const GAP = 12;
const END_INSET = 20;
/** A poster's width, as a share of the wall's height. */
const POSTER_WIDTH = 0.5;

/** Spreads the posters that fit. Where that would tear them apart, one more runs into the faded edge instead. */
function fitPosters(room: number, width: number, available: number): { count: number; gap: number } {
  // A row of n posters has n - 1 gaps, so one GAP is added to the room before dividing. Room 500
  // and width 100 give floor(512 / 112) = 4. The lower bound turns a negative room into 0.
  const count = Math.min(available, Math.max(0, Math.floor((room + GAP) / (width + GAP))));
  // With fewer than two posters there is no gap to spread, and the division below would be by zero
  // for one.
  if (count < 2) return { count, gap: GAP };
  const gap = (room - count * width) / (count - 1);
  // With room 300 and width 100, two posters would stand 100 apart, over the limit of 52, so three
  // go in at the fixed gap. The count may exceed the games there are; slice absorbs that.
  return gap > GAP + 0.4 * width ? { count: count + 1, gap: GAP } : { count, gap };
}

export function PosterWall({ games }: { games: readonly CatalogGame[] }) {
  const [wall, setWall] = useState<HTMLElement | null>(null);
  const size = useBoxSize(wall);
  const width = Math.round(size.height * POSTER_WIDTH);
  const { count, gap } = fitPosters(size.width - END_INSET, width, games.length);
  return (
    <div className={styles.side}>
      <div ref={setWall} className={styles.wall} aria-hidden>
        <div style={{ gap, gridAutoColumns: width }}>
          {games.slice(0, count).map((game) => (
            <Art key={game.id} src={posterArt(game)} name={game.name} className={styles.poster} />
          ))}
        </div>
      </div>
      <p>
        <SettingsIcon name="game" size={16} />
        <span>
          {tCount(games.length, 'Same gift list in your game', 'Same gift list in all {count} of your games')}
        </span>
      </p>
    </div>
  );
}
