/*
 * Shows one game with its art, its card and its events. The game's current entry feeds all three,
 * and art that fails to load is remembered by URL so that it isn't offered again. The events are
 * read inside a boundary, apart from the rest of the page.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { gameCommandOpts, useGameCommands, useGames } from '#launcher/data/games.ts';
import { CommandsBoundary } from '#launcher/features/pickers/commands/command-list.tsx';
import { ArtStage, stageArt } from '#launcher/kit/art/art-stage.tsx';
import { BackButton } from '#launcher/kit/page/back-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { GameCard } from './card/game-card.tsx';
import styles from './discovery.module.css';
import { EventsPanel } from './events/events-panel.tsx';

export interface QuietDiscoveryPageProps {
  /**
   * The game as it was on opening. The list's entry with the same id goes before it, and this one
   * serves when the list has none.
   */
  game: CatalogGame;
  onBack: () => void;
  onAdd: (game: CatalogGame) => Promise<void>;
}

/**
 * A component of its own so that the hook runs below `CommandsBoundary`: a boundary can't catch
 * what its own parent throws or suspends on.
 */
const GameEvents = ({ gameId }: { gameId: string }) => (
  <EventsPanel commands={useGameCommands(gameId).data} />
);

/** A game that isn't in the streamer's library. */
export function QuietDiscoveryPage({ game: opened, onBack, onAdd }: QuietDiscoveryPageProps) {
  const t = useT();
  // Maintenance can begin or end while the page is open.
  const game = useGames().data.find(({ id }) => id === opened.id) ?? opened;
  // Until this has data the card's event count is undefined, not 0.
  const { data: commands } = useQuery(gameCommandOpts.list(game.id));
  const [failed, setFailed] = useState<readonly string[]>([]);
  // Turns empty, missing and failed URLs alike into undefined.
  const usable = (url?: string | null) => (url && !failed.includes(url) ? url : undefined);
  const art = stageArt({ bannerUrl: usable(game.bannerUrl), posterUrl: usable(game.posterUrl) }, undefined);
  return (
    <div className={styles.page} data-fills-window>
      <div className={styles.seats}>
        {art && <ArtStage key={art.src} {...art} onFailed={(src) => setFailed([...failed, src])} />}
        <div className={styles.column}>
          <BackButton overArt onClick={onBack}>
            {t('Back')}
          </BackButton>
          <GameCard
            game={game}
            eventCount={commands?.filter(({ enabled }) => enabled).length}
            onAdd={onAdd}
          />
        </div>
        <section className={styles.events} aria-label={t('Events')}>
          <CommandsBoundary>
            <GameEvents gameId={game.id} />
          </CommandsBoundary>
        </section>
      </div>
    </div>
  );
}
