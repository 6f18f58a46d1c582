/*
 * Runs the loader and mod installs for the wizard and turns their outcome into what the steps
 * show. A start goes through the mutation, while progress and results are read from the state
 * shared per game, so an install begun in an earlier opening is followed too. A failure appears
 * either in the open wizard or as a notification, depending on watchedGames.
 */
import { useEffect, useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import {
  useGameInstallDependencies,
  useGameInstallMod,
  useIsModChanging,
  useModChangeEnd,
} from '#launcher/data/mod-changes.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { setupIpcErrorMessage } from '../setup-error.ts';
import type { Install } from '../steps/parts.tsx';

type InstallStep = 'runtime' | 'mod';
/**
 * hasReason is false if the text is only a generic one.
 */
type Failure = { step: InstallStep; text: string; hasReason: boolean };

/** The games whose wizard is open, and shows a failure itself. */
const watchedGames = new Set<string>();

/** The wizard's two installs. One may have begun in an earlier opening, and may outlive this one. */
export function useInstalls(game: CatalogGame) {
  const t = useT();
  const mutations = { runtime: useGameInstallDependencies(game.id), mod: useGameInstallMod(game.id) };
  const isRunning = { runtime: useIsModChanging(game.id, 'runtime'), mod: useIsModChanging(game.id, 'mod') };
  const [failure, setFailure] = useState<Failure | null>(null);
  const [installed, setInstalled] = useState<{ path: string | null } | null>(null);

  useEffect(() => {
    watchedGames.add(game.id);
    return () => void watchedGames.delete(game.id);
  }, [game.id]);

  // Handles the end of either install, whoever started it; other changes to the mod are ignored.
  useModChangeEnd(game.id, ({ kind, error, installPath }) => {
    if (kind !== 'runtime' && kind !== 'mod') return;
    const fallback =
      kind === 'mod'
        ? t("The install didn't finish — try again.")
        : t("Mod loader install didn't finish — try again.");
    if (error) {
      const text = setupIpcErrorMessage(error, t, fallback);
      // Getting the fallback back means that no better message was found for the error.
      const isUnknown = text === fallback || (error instanceof IpcError && error.code === 'UNEXPECTED_ERROR');
      setFailure({ step: kind, text, hasReason: !isUnknown });
    } else if (kind === 'mod') setInstalled({ path: installPath });
  });

  // Without a download address the mod install fails at once and no mutation is started.
  function start(step: InstallStep): void {
    if (step === 'mod' && !game.modFileUrl) {
      const text = t("The mod download isn't available right now — please try again in a few minutes.");
      return setFailure({ step, text, hasReason: true });
    }
    setFailure(null);
    // This handler still runs after the wizard has unmounted. If a wizard for the game is open by
    // then, even a later one, useModChangeEnd shows the failure and a notification would repeat
    // it.
    mutations[step].mutateAsync().catch((error: unknown) => {
      if (!watchedGames.has(game.id)) notifyFailure(error, t("Install didn't finish"));
    });
  }

  const installOf = (step: InstallStep): Install => ({
    isRunning: isRunning[step],
    error: failure?.step === step ? failure.text : null,
    hasReason: failure?.hasReason === true,
    start: () => start(step),
  });

  return {
    runtime: installOf('runtime'),
    mod: installOf('mod'),
    running: (['runtime', 'mod'] as const).find((step) => isRunning[step]),
    /** Where the mod was installed since the wizard opened. */
    installed,
    forgetFailure: () => setFailure(null),
  };
}
