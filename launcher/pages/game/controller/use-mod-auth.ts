/*
 * Asks the mod for its signing state when the game changes, when `hmacEnabled` changes and after
 * each successful install. The setter is returned too, so a caller can store a state that it
 * learns elsewhere.
 */
import { useEffect, useState } from 'react';
import { initModAuth } from '#launcher/data/mod-auth.ts';
import { useModChangeEnd } from '#launcher/data/mod-changes.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModAuthState } from '#shared/live/session.ts';

/** Whether the game's mod takes signed commands. */
export function useModAuth({ id: gameId, hmacEnabled }: Pick<CatalogGame, 'id' | 'hmacEnabled'>) {
  const [modAuthState, setModAuthState] = useState<ModAuthState>('n/a');
  const [installs, setInstalls] = useState(0);
  useModChangeEnd(gameId, ({ kind, error }) => {
    // The count has no meaning of its own; changing it runs the effect below again.
    if (!error && kind !== 'runtime' && kind !== 'uninstall') setInstalls((count) => count + 1);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a newly installed mod is asked again
  useEffect(() => {
    setModAuthState('n/a');
    if (!hmacEnabled) return;
    // Keeps a late answer for an earlier game or install from overwriting the current state.
    let isCancelled = false;
    void initModAuth(gameId).then((state) => {
      if (!isCancelled) setModAuthState(state);
    });
    return () => {
      isCancelled = true;
    };
  }, [gameId, hmacEnabled, installs]);
  return { modAuthState, setModAuthState };
}
