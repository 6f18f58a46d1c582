import { useState } from 'react';
import { useGameConnection } from '#launcher/data/game-connection.ts';
import { useSwitchLiveGame } from '#launcher/data/live.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

interface Props {
  game: Pick<CatalogGame, 'id' | 'name'>;
  /** Rejects when the service refuses, which has been told then. */
  onConfirm: () => Promise<unknown>;
  onClose: () => void;
  /** Unless the question was left. */
  onDone: () => void;
}

/** A running session moves to another game first: gifts never go to one that has left the library. A refusal moves it back. */
export function RemoveGameConfirm({ game: { id, name }, onConfirm, onClose, onDone }: Props) {
  const t = useT();
  const { liveGame, libraryGames, isRouted, returnGifts } = useLiveGame();
  const { connectedGames } = useGameConnection();
  const switchGame = useSwitchLiveGame();
  const getsGifts = isRouted && liveGame?.id === id;
  const others = libraryGames.filter((game) => game.id !== id);
  const next = others.find((game) => connectedGames.some(({ gameId }) => gameId === game.id)) ?? others[0];
  /** The question keeps its words while it is carried out. */
  const [wasLive, setWasLive] = useState(false);

  async function remove(): Promise<void> {
    setWasLive(getsGifts);
    const heir = getsGifts ? next : undefined;
    try {
      if (heir) await switchGame.mutateAsync(heir.id);
    } catch (error) {
      notifyFailure(error, t("Couldn't switch game. Try again."));
      throw error;
    }
    try {
      await onConfirm();
    } catch (error) {
      if (heir) returnGifts({ to: id, from: heir.id });
      throw error;
    }
  }

  return (
    <QgConfirm
      title={t('Remove {name}?', { name })}
      confirmLabel={t('Remove')}
      confirmDisabled={getsGifts && !next}
      onConfirm={remove}
      onClose={onClose}
      onDone={onDone}
    >
      {getsGifts && !next ? (
        t('Your LIVE sends its gifts to this game, your only one. End the LIVE first.')
      ) : (
        <>
          {t(
            'It will be removed from your library. Your gift events are kept, so you can add it back any time.',
          )}{' '}
          {(getsGifts || wasLive) &&
            next &&
            t('Your LIVE goes on with {game}, and gifts go there.', { game: next.name })}
        </>
      )}
    </QgConfirm>
  );
}
