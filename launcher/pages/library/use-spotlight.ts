import { useEffect, useMemo, useState } from 'react';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { spotlightGames } from './catalogue-view.ts';

const SPOTLIGHT_ADVANCE_MS = 9000;

/** The featured games and which of them shows. It moves on by itself while it is in sight and left alone. */
export function useSpotlight(catalogue: readonly CatalogGame[], isInSight: boolean) {
  const games = useMemo(() => spotlightGames(catalogue), [catalogue]);
  const [slide, onIndex] = useState(0);
  const [isPaused, onPause] = useState(false);
  const count = games.length;
  const isMoving = !useReducedMotion() && isInSight && !isPaused && count > 1;
  useEffect(() => {
    if (!isMoving) return;
    const timer = setInterval(() => onIndex((last) => (last + 1) % count), SPOTLIGHT_ADVANCE_MS);
    return () => clearInterval(timer);
  }, [isMoving, count]);
  const index = count ? slide % count : 0;
  return { game: games[index], ids: games.map(({ id }) => id), index, onIndex, onPause };
}
