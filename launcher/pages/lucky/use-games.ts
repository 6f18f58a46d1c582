import { useState } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { isLiveState, useLiveStatus } from '#launcher/data/live.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { isLuckyEngineSupported } from '#shared/lucky/eligibility.ts';

/** Where a live session sends its events. It may have no game, or one that the catalogue lacks. */
export interface LiveTarget {
  gameId: string | undefined;
  game: CatalogGame | undefined;
}

/** The games that a picker can be set up for, the one being edited, and the live one. */
export function useLuckyGames(initialGameId: string | undefined) {
  const catalogue = useGames().data;
  const { liveGame, libraryGames } = useLiveGame();
  const games = libraryGames.filter(({ engine }) => isLuckyEngineSupported(engine));
  const { data: status, isPending } = useLiveStatus();
  const [chosenId, choose] = useState(initialGameId);

  const gameId = status?.gameId;
  const live: LiveTarget | null = isLiveState(status)
    ? { gameId, game: catalogue.find(({ id }) => id === gameId) }
    : null;
  const game =
    games.find(({ id }) => id === chosenId) ?? games.find(({ id }) => id === liveGame?.id) ?? games[0];
  // From then on the page stays on its game, whatever goes live.
  if (!isPending && game && game.id !== chosenId) choose(game.id);
  return { games, game, live, choose };
}
