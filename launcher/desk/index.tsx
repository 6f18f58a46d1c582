import type { CatalogGame } from '#shared/catalogue.ts';
import { ActivityFeed } from './activity-feed.tsx';
import styles from './desk.module.css';
import { GameCard } from './game-card.tsx';
import { Scoreboard } from './scoreboard.tsx';
import { useDesk } from './use-desk.ts';

/** The game that gifts go to, and what the audience does. */
export function Desk({ onOpenGame }: { onOpenGame: (game: CatalogGame) => void }) {
  const desk = useDesk();
  return (
    <div className={styles.main}>
      <GameCard desk={desk} onOpen={onOpenGame} />
      <Scoreboard stats={desk.stats} />
      <ActivityFeed isLive={desk.isLive} />
    </div>
  );
}
