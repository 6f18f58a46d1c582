/*
 * Gathers the things a dialog can do to one server into a single object. Each action hands its
 * mutation to the shared `attempt` together with the translated words for its failure, so all of
 * them report through the one error state from `useAttempt`. That state is spread into the result,
 * and the dialog reads it beside the actions.
 */
import {
  useMcDismissMapUpdate,
  useMcOpenServerFolder,
  useMcRemoveServer,
  useMcRestartServer,
  useMcStopServer,
  useMcUpdateConfig,
} from '#launcher/data/minecraft.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McConfigChange } from '#shared/channels/minecraft.ts';
import { useAttempt } from './use-attempt.ts';

/** What a dialog does with a server, over one error line. Each action resolves to whether it worked. */
export function useServerActions(gameId: string) {
  const t = useT();
  const errors = useAttempt();
  const { attempt } = errors;
  const stop = useMcStopServer();
  const restart = useMcRestartServer();
  const openFolder = useMcOpenServerFolder();
  const dismissMap = useMcDismissMapUpdate();
  const change = useMcUpdateConfig();
  const remove = useMcRemoveServer();
  return {
    ...errors,
    stop: () => attempt(t('Stop failed'), () => stop.mutateAsync(gameId)),
    restart: () => attempt(t('Restart failed'), () => restart.mutateAsync(gameId)),
    openFolder: () => attempt(t("Couldn't open the folder"), () => openFolder.mutateAsync(gameId)),
    keepWorld: () => attempt(t('Save failed'), () => dismissMap.mutateAsync(gameId)),
    // The settings are spread next to the game's id, so the mutation gets one flat object.
    save: (settings: McConfigChange) =>
      attempt(t('Save failed'), () => change.mutateAsync({ gameId, ...settings })),
    remove: (deleteFiles: boolean) =>
      attempt(t('Failed to remove server'), () => remove.mutateAsync({ gameId, deleteFiles })),
    removing: remove.isPending,
  };
}

/**
 * Derived from the hook, so a new action reaches the components that take this type without being
 * declared twice.
 */
export type ServerActions = ReturnType<typeof useServerActions>;
