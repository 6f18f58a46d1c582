import { useEffect, useState } from 'react';
// biome-ignore lint/style/noRestrictedImports: this call has no hook in data/ yet
import { api } from '#launcher/data/api.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { modStateAfterFailure } from '#shared/games/mod-auth.ts';
import type { ModAuthState } from '#shared/live/session.ts';

/** Whether the game's mod takes signed commands. */
export function useModAuth({ id: gameId, hmacEnabled }: Pick<CatalogGame, 'id' | 'hmacEnabled'>) {
  const [modAuthState, setModAuthState] = useState<ModAuthState>('n/a');
  useEffect(() => {
    setModAuthState('n/a');
    if (!hmacEnabled) return;
    let isOver = false;
    void api.gameModInit({ gameId }).then((answer) => {
      if (!isOver) setModAuthState(answer.ok ? 'ok' : modStateAfterFailure(answer.code));
    });
    return () => {
      isOver = true;
    };
  }, [gameId, hmacEnabled]);
  return { modAuthState, setModAuthState };
}
