/*
 * Works out where this game stands with the live stream and hands over to one of two views. The
 * page, the live status and the shared live game go into consoleKind, and its answer picks OnAir
 * or OffAir. Both get the same bold words to fill their sentences.
 */
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { tCount, useLocale } from '#launcher/kit/text.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import { ActivityProvider } from './activity-provider.tsx';
import { consoleKind } from './console-kind.ts';
import { OffAir } from './off-air.tsx';
import { OnAir } from './on-air.tsx';

/** Whether gifts arrive in this game, and the one next step. */
export function LiveConsole({ ctl }: { ctl: GamePageController }) {
  useLocale();
  const { live, liveGame, libraryGames } = useLiveGame();
  const { liveGame: game, platform } = ctl.page;
  const status = ctl.live.liveStatus;
  const handle = ctl.page.handle ? `@${ctl.page.handle.replace(/^@/, '')}` : null;
  const routedId = status?.gameId ?? null;
  const kind = consoleKind({ ...live, handle, routedId, gameId: game.id, liveGameId: liveGame?.id ?? null });

  // Disabled gift events are left out, as they don't count towards what the stream will fire.
  const active = ctl.data.visibleMappings.filter(({ enabled }) => enabled).length;
  const words = {
    handle: handle && <b>{handle}</b>,
    events: <b>{tCount(active, '{count} gift event', '{count} gift events')}</b>,
    game: <b>{game.name}</b>,
  };
  // Returning here also narrows kind to the off-air kinds, which OffAir requires.
  if (kind === 'live' || kind === 'reconnecting' || kind === 'ending')
    return (
      <ActivityProvider ctl={ctl}>
        <OnAir kind={kind} words={words} message={status?.message} />
      </ActivityProvider>
    );
  // For 'elsewhere' the name should be that of the game receiving gifts, found by its routed id.
  // If the library doesn't have it, or for other kinds, the picked game is used.
  const other = (kind === 'elsewhere' && libraryGames.find(({ id }) => id === routedId)) || liveGame;
  return (
    <OffAir
      kind={kind}
      words={words}
      platform={platform}
      gameId={game.id}
      canPick={ctl.page.isInLibrary}
      otherGame={other?.name ?? ''}
    />
  );
}
