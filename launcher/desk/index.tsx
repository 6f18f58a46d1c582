import { useState } from 'react';
import type { CatalogGame } from '#shared/catalogue.ts';
import { ArtBand, bandArt } from '../kit/art/art-band.tsx';
import { Button } from '../kit/button.tsx';
import { QlIcon } from '../kit/icons/launcher-icons.tsx';
import { useT } from '../kit/text.ts';
import { ActivityFeed } from './activity-feed.tsx';
import styles from './desk.module.css';
import { GameCard } from './game-card.tsx';
import { Scoreboard } from './scoreboard.tsx';
import { useDesk } from './use-desk.ts';
import { YourGames } from './your-games.tsx';

interface Props {
  onOpenGame: (game: CatalogGame) => void;
  /** Leads to the games that aren't here yet. */
  onBrowse: () => void;
}

/** The game that gifts go to, and what the audience does. */
export function Desk({ onOpenGame, onBrowse }: Props) {
  const desk = useDesk();
  const [failedBanner, setFailedBanner] = useState<string>();
  const { game } = desk;
  if (!game) return <NoGame onBrowse={onBrowse} />;
  const art = bandArt(game, failedBanner);
  return (
    <div className={styles.page} data-fills-window>
      {art && <ArtBand key={art.src} {...art} onFailed={setFailedBanner} />}
      <div className={styles.desk}>
        <GameCard game={game} desk={desk} onOpen={onOpenGame} />
        <Scoreboard stats={desk.stats} />
        <YourGames game={game} desk={desk} onBrowse={onBrowse} />
        <ActivityFeed isLive={desk.isLive} />
      </div>
    </div>
  );
}

function NoGame({ onBrowse }: Pick<Props, 'onBrowse'>) {
  const t = useT();
  return (
    <div className={styles.noGame} data-fills-window>
      <section>
        <h1>{t('Which game are you playing?')}</h1>
        <p>{t("Add a game from the library and your viewers' gifts can start controlling it.")}</p>
        <Button look="primary" icon={<QlIcon name="games" />} onClick={onBrowse}>
          {t('Browse games')}
        </Button>
      </section>
    </div>
  );
}
