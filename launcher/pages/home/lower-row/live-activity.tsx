/*
 * Frames the home page's activity feed with the live badge and a link to the game's page. The feed
 * is mounted only while gifts are routed to a game; otherwise a hint takes its place.
 */
import { lazy, Suspense } from 'react';
import { LiveBadge } from '#launcher/features/live/live-badge.tsx';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { Panel, PanelLink } from './panel.tsx';

/**
 * `lazy` expects a default export, so the named one is wrapped. The feed's code is first fetched
 * when it is rendered, and until then the Suspense without a fallback shows an empty panel body.
 */
const GameFeed = lazy(async () => ({ default: (await import('./game-feed.tsx')).GameFeed }));

export function HomeLiveActivity({
  game,
  onOpenGame,
}: {
  game: CatalogGame;
  onOpenGame: (game: CatalogGame) => void;
}) {
  const t = useT();
  const { live, isRouted } = useLiveGame();
  const tools = (
    <>
      <LiveBadge state={live.state} />
      <PanelLink onClick={() => onOpenGame(game)}>{t('Open game page')}</PanelLink>
    </>
  );
  return (
    <Panel title={t('Live activity')} tools={tools}>
      {isRouted ? (
        <Suspense>
          <GameFeed game={game} />
        </Suspense>
      ) : (
        <p>{t('Gifts land here once they go to a game, newest first.')}</p>
      )}
    </Panel>
  );
}
