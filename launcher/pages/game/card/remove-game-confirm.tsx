import { useSwitchLiveGame } from '#launcher/data/live.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';

interface Props {
  game: Pick<CatalogGame, 'id' | 'name'>;
  onConfirm: () => void;
  onCancel: () => void;
}

/** A running session moves to another game first: gifts never go to one that has left the library. */
export function RemoveGameConfirm({ game: { id, name }, onConfirm, onCancel }: Props) {
  const t = useT();
  const { liveGame, libraryGames, isRouted } = useLiveGame();
  const switchGame = useSwitchLiveGame();
  const getsGifts = isRouted && liveGame?.id === id;
  const next = libraryGames.find((game) => game.id !== id);

  async function remove(): Promise<void> {
    try {
      if (getsGifts && next) await switchGame.mutateAsync(next.id);
    } catch (error) {
      return notifyFailure(error, t("Couldn't switch game. Try again."));
    }
    onConfirm();
  }

  return (
    <QgConfirm
      title={t('Remove {name}?', { name })}
      confirmLabel={t('Remove')}
      confirmDisabled={getsGifts && !next}
      onConfirm={remove}
      onCancel={onCancel}
    >
      {getsGifts && !next ? (
        t('Your LIVE sends its gifts to this game, your only one. End the LIVE first.')
      ) : (
        <>
          {t(
            'It will be removed from your library. Your gift events are kept, so you can add it back any time.',
          )}{' '}
          {getsGifts && next && t('Your LIVE goes on with {game}, and gifts go there.', { game: next.name })}
        </>
      )}
    </QgConfirm>
  );
}
