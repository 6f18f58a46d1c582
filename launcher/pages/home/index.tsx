import { useState } from 'react';
import type { LuckyKind, PlainPageKind } from '#launcher/data/app-view.ts';
import { ArtBand, bandArt } from '#launcher/kit/art/art-band.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ActivityFeed } from './activity-feed.tsx';
import { GameCard } from './game-card.tsx';
import styles from './home.module.css';
import { Scoreboard } from './scoreboard.tsx';
import { useHome } from './use-home.ts';
import { YourGames } from './your-games.tsx';

export interface QuietHomeProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onNavigate: (page: PlainPageKind) => void;
  onOpenLucky: (kind: LuckyKind) => void;
  onOpenMuteWheel: () => void;
}

/** The page to play from: the game that gifts go to, and what the audience does. */
export function QuietHome({ onOpenGame, onNavigate }: QuietHomeProps) {
  const home = useHome();
  const [failedBanner, setFailedBanner] = useState<string>();
  const { game } = home;
  const browse = () => onNavigate('library');
  if (!game) return <NoGame onBrowse={browse} />;
  const art = bandArt(game, failedBanner);
  return (
    <div className={styles.page} data-fills-window>
      {art && <ArtBand key={art.src} {...art} onFailed={setFailedBanner} />}
      <div className={styles.panels}>
        <GameCard game={game} home={home} onOpen={onOpenGame} />
        <Scoreboard stats={home.stats} />
        <YourGames game={game} home={home} onBrowse={browse} />
        <ActivityFeed isLive={home.isLive} />
      </div>
    </div>
  );
}

function NoGame({ onBrowse }: { onBrowse: () => void }) {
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
