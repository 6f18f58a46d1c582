import { useEffect, useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { useGameLaunch, useGameSetupStatus } from '#launcher/data/setup.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { LOADER_FAILURES } from '#shared/failures/games.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameTrouble } from '#shared/games/game-status.ts';
import { GAME_WITHOUT_MOD } from '#shared/games/game-status.ts';
import { isLaunchReady, launchBlocker, launchHold } from './launch-readiness.ts';

/** A modded game may need so long until its mod answers. */
const AWAIT_CONNECT_MS = 90_000;

const withoutModText = (t: Translate, name: string): string =>
  t('{name} is running without the Kelvori mod. Close it, then launch it here.', { name });

/** Why the mod of a game that runs doesn't answer; null: it may not run at all. */
export function silenceText(t: Translate, name: string, trouble: GameTrouble | undefined): string | null {
  if (trouble === 'loading') return t(LOADER_FAILURES.zombiesLoading);
  if (trouble === 'as-administrator') return t(LOADER_FAILURES.zombiesAsAdministrator);
  return trouble === 'without-mod' ? withoutModText(t, name) : null;
}

function failureText(t: Translate, name: string, error: unknown): string {
  switch (error instanceof IpcError && error.code) {
    case GAME_WITHOUT_MOD:
      return withoutModText(t, name);
    case 'XBOX_ANTICHEAT_UNSUPPORTED':
      return t(
        "The Game Pass version of {name} is protected by anti-cheat and isn't supported yet. Use the Steam version to play with mods.",
        { name },
      );
    case 'XBOX_LAUNCH_UNSUPPORTED':
      return t(
        "{name} is installed through the Xbox app. Start it from the Xbox app — we'll connect automatically once it's running.",
        { name },
      );
    case 'EPIC_ANTICHEAT_UNSUPPORTED':
      return t(
        "The Epic Games version of {name} is protected by anti-cheat and isn't supported yet. Use the Steam version to play with mods.",
        { name },
      );
    case 'EPIC_LAUNCH_UNSUPPORTED':
      return t(
        "{name} is installed through the Epic Games Launcher. Start it from there — we'll connect automatically once it's running.",
        { name },
      );
    default:
      return error instanceof Error && error.message
        ? error.message
        : t("Couldn't launch {name} — try again.", { name });
  }
}

/** Starts a game, and waits a while for its mod. */
function useLaunchController(
  game: Pick<CatalogGame, 'id' | 'name'>,
  isConnected: boolean,
  onError: (message: string) => void,
) {
  const t = useT();
  const launch = useGameLaunch(game.id);
  /** When the game was last started; null: nothing is waited for. */
  const [launchedAt, setLaunchedAt] = useState<number | null>(null);

  useEffect(() => {
    if (launchedAt === null) return;
    if (isConnected) return setLaunchedAt(null);
    const timer = setTimeout(() => setLaunchedAt(null), AWAIT_CONNECT_MS);
    return () => clearTimeout(timer);
  }, [launchedAt, isConnected]);

  return {
    isPending: launch.isPending,
    awaitingConnect: launchedAt !== null,
    requestLaunch: () =>
      launch.mutate(undefined, {
        onSuccess: () => setLaunchedAt(Date.now()),
        onError: (error) => onError(failureText(t, game.name, error)),
      }),
  };
}

/** Whether the game can be launched, why not, and how a launch goes. */
export function useLaunchStatus(game: CatalogGame, isConnected: boolean, onError: (message: string) => void) {
  const t = useT();
  const { data: status } = useGameSetupStatus(game.id);
  const isComplete = isLaunchReady(game.engine, status);
  const hold = isComplete ? launchHold(t, status) : null;
  return {
    ...useLaunchController(game, isConnected, onError),
    ready: isComplete && !hold,
    /** Everything is installed, but a conflict or a game update has to be dealt with first. */
    isHeld: hold !== null,
    disabledReason: hold ?? launchBlocker(t, game, status),
  };
}
export type LaunchStatus = ReturnType<typeof useLaunchStatus>;
