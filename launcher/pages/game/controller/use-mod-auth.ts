import { useEffect, useState } from 'react';
import { initModAuth } from '#launcher/data/mod-auth.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModAuthState } from '#shared/live/session.ts';

/** Whether the game's mod takes signed commands. */
export function useModAuth({ id: gameId, hmacEnabled }: Pick<CatalogGame, 'id' | 'hmacEnabled'>) {
  const [modAuthState, setModAuthState] = useState<ModAuthState>('n/a');
  useEffect(() => {
    setModAuthState('n/a');
    if (!hmacEnabled) return;
    let isCancelled = false;
    void initModAuth(gameId).then((state) => {
      if (!isCancelled) setModAuthState(state);
    });
    return () => {
      isCancelled = true;
    };
  }, [gameId, hmacEnabled]);
  return { modAuthState, setModAuthState };
}
