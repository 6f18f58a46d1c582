import { useState } from 'react';
import { useAutosave } from '#launcher/data/saving/autosave.ts';
import {
  gameDraftKey,
  saveStreamOverlayGame,
  useAddStreamOverlayGame,
  useDeleteStreamOverlayGame,
} from '#launcher/data/stream-overlay-writes.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { LikeGoalGameConfig } from '#shared/stream-overlays/goal.ts';
import type { GoalOverlay } from '../families.ts';
import type { GoalTarget } from '../goal-editing.ts';
import { newGameConfig, OTHER_GAMES } from '../goal-editing.ts';

/** Starts on the live game, and follows it to another. */
function useGoalTarget({ games }: GoalOverlay, liveGameId: string | null) {
  const [target, setTarget] = useState<GoalTarget>(liveGameId ?? games[0]?.gameId ?? OTHER_GAMES);
  const [followed, setFollowed] = useState(liveGameId);
  if (liveGameId !== followed) {
    setFollowed(liveGameId);
    if (liveGameId) setTarget(liveGameId);
  }
  return [target, setTarget] as const;
}

/** Whose goal is being edited, and that game's own goal, which saves itself. */
export function useGameGoal(overlay: GoalOverlay, liveGameId: string | null) {
  const { id, games, defaultConfig } = overlay;
  const t = useT();
  const [target, setTarget] = useGoalTarget(overlay, liveGameId);
  const adding = useAddStreamOverlayGame();
  const removing = useDeleteStreamOverlayGame();
  const { draft, setDraft, flush } = useAutosave(
    gameDraftKey({ id, gameId: target ?? '' }),
    games.find(({ gameId }) => gameId === target)?.config ?? null,
    async (config) => config && target && saveStreamOverlayGame({ id, gameId: target, config }),
  );
  const fail = (title: string) =>
    notify.error(title, { description: t('Check your connection and try again.') });

  return {
    target,
    setTarget,
    ownConfig: draft,
    flush,
    /** A game's own goal is being added or removed. */
    isBusy: adding.isPending || removing.isPending,
    change: (patch: Partial<LikeGoalGameConfig>) => setDraft((last) => last && { ...last, ...patch }),
    add: (gameId: string): void =>
      void adding.mutateAsync({ id, gameId, config: newGameConfig(defaultConfig) }).then(
        // A late answer doesn't take the streamer away from the goal that they have turned to.
        () => setTarget((now) => (now === target ? gameId : now)),
        () => fail(t("Couldn't add that game's goal")),
      ),
    remove: (gameId: string): void =>
      void removing.mutateAsync({ id, gameId }).catch(() => fail(t("Couldn't change that game's goal"))),
  };
}

export type GameGoal = ReturnType<typeof useGameGoal>;
