/*
 * Lays out the home page around the current live game, or asks the user to pick one when there is
 * none. The live game and the stream's state come from the live game provider; the cards get the
 * game and the callbacks for moving to other pages. The only state kept here is the banner that
 * failed to load, which goes back into the choice of background art.
 */
import { useState } from 'react';
import type { PlainPageKind } from '#launcher/data/app-view.ts';
import { isOnAir } from '#launcher/features/live/live-badge.tsx';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { ArtStage, stageArt } from '#launcher/kit/art/art-stage.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import styles from './home.module.css';
import { LiveGameCard } from './live-game/live-game-card.tsx';
import { HomeLiveActivity } from './lower-row/live-activity.tsx';
import { StreamExtras } from './lower-row/stream-extras.tsx';
import { WhatsNew } from './lower-row/whats-new.tsx';
import { YourGames } from './lower-row/your-games.tsx';
import { Scoreboard } from './scoreboard/scoreboard.tsx';

export interface QuietHomeProps {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onNavigate: (page: PlainPageKind) => void;
  onOpenLucky: (kind: LuckyKind) => void;
  onOpenMuteWheel: () => void;
}

/** The page to play from. It never scrolls: each card fits itself to its box. */
export function QuietHome({
  onOpenGame,
  onAddGame,
  onNavigate,
  onOpenLucky,
  onOpenMuteWheel,
}: QuietHomeProps) {
  const { liveGame: game, live } = useLiveGame();
  const [failedBanner, setFailedBanner] = useState<string>();
  // Adding a game, switching and browsing all lead to the library; only the news card's browse
  // goes elsewhere, to the news page.
  const browse = () => onNavigate('library');
  // Has to stay below the hooks: returning before one of them would change the number of hooks
  // between renders once a game is picked, which React doesn't allow.
  if (!game) return <NoGame onBrowse={browse} />;
  // When the stage reports a failed image, the state changes and the art is chosen again with that
  // failure known. No art means no stage. The stage is keyed by its source, so another image
  // starts with a fresh one.
  const art = stageArt(game, failedBanner);
  // The last place in the grid depends on the stream: on air it shows the live activity, otherwise
  // the news.
  return (
    <div className={styles.page} data-fills-window>
      {art && <ArtStage key={art.src} {...art} onFailed={setFailedBanner} />}
      <div className={styles.grid}>
        {/* Keyed, or one game's launch would pass to the next. */}
        <LiveGameCard key={game.id} game={game} onOpenGame={onOpenGame} onBrowse={browse} />
        <Scoreboard game={game} />
        <StreamExtras onNavigate={onNavigate} onOpenLucky={onOpenLucky} onOpenMuteWheel={onOpenMuteWheel} />
        <YourGames onOpenGame={onOpenGame} onAdd={browse} />
        {isOnAir(live.state) ? (
          <HomeLiveActivity game={game} onOpenGame={onOpenGame} />
        ) : (
          <WhatsNew onOpenGame={onOpenGame} onAddGame={onAddGame} onBrowse={() => onNavigate('news')} />
        )}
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
