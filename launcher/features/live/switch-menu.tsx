import { useGameConnection } from '#launcher/data/game-connection.ts';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { useLiveGame } from './live-game-provider.tsx';
import type { SwitchMenuProps, SwitchMenuRow } from './switch-menu-view.tsx';
import { SwitchMenuView } from './switch-menu-view.tsx';

interface Props extends Pick<SwitchMenuProps, 'align'> {
  direction?: SwitchMenuProps['direction'];
  onClose: () => void;
  onBrowse: () => void;
}

/**
 * Chooses the game that gifts go to, live or not. It opens beside the button that stands before it in the same
 * element; the owner closes it with `useDismiss` on that element.
 */
export function SwitchGameMenu({ align, direction = 'down', onClose, onBrowse }: Props) {
  const { liveGame, libraryGames, isConnected, isRouted, targetId, live, setLiveGame } = useLiveGame();
  const { connectedGames } = useGameConnection();
  const toRow = (game: CatalogGame): SwitchMenuRow => ({
    id: game.id,
    name: game.name,
    art: posterArt(game),
    running: connectedGames.some(({ gameId }) => gameId === game.id),
  });
  const others = libraryGames.filter(({ id }) => id !== liveGame?.id);
  return (
    <SwitchMenuView
      games={(liveGame ? [liveGame, ...others] : others).map(toRow)}
      currentId={targetId}
      isLive={isConnected && isRouted}
      inSession={live.state !== 'disconnected'}
      align={align}
      direction={direction}
      onPick={(gameId) => {
        onClose();
        if (gameId !== liveGame?.id || !isRouted) setLiveGame(gameId);
      }}
      onBrowse={() => {
        onClose();
        onBrowse();
      }}
    />
  );
}
