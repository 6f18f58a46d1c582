/*
 * Passes the page's game to the maintenance screen, and adds the name of another game only when
 * one is picked and the stream is connected.
 */
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { QsGameMaintenance } from './game-maintenance.tsx';
import type { GamePageController } from './use-game-page-controller.ts';

/** Covers the page of a game that can't take gifts for now. */
export function QgMaintenanceVeil({ ctl }: { ctl: GamePageController }) {
  // Renamed because ctl.page.liveGame below is the page's own game: on page 'a', a connected pick
  // of 'b' is named, a pick of 'a' isn't.
  const { liveGame: picked, isConnected } = useLiveGame();
  const { name, posterUrl, bannerUrl, id } = ctl.page.liveGame;
  return (
    <QsGameMaintenance
      gameName={name}
      posterUrl={posterUrl}
      artUrl={bannerUrl}
      liveGameName={isConnected && picked && picked.id !== id ? picked.name : null}
      onBackToLibrary={ctl.page.onBack}
    />
  );
}
