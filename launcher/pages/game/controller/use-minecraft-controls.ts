/*
 * Joins the actions on one game's Minecraft server: start, stop, restart, install Java, update the
 * plugin and open the setup dialogs. Each action reports its failure itself, as a notice or, for
 * the plugin update, through `mcPluginUpdateError`. The update's progress text lives in `message`,
 * which a start of the server clears. Mutations go by `game.id`, while the engine, the start
 * request and the plugin version come from `liveGame`.
 */
import { useState } from 'react';
import {
  useMcInstallJava,
  useMcRestartServer,
  useMcServerState,
  useMcStopServer,
  useMcUpdateConfig,
} from '#launcher/data/minecraft.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { isServerUp } from '#launcher/features/minecraft/minecraft-server.ts';
import { useAttempt } from '#launcher/features/minecraft/use-attempt.ts';
import { useCopyAddress } from '#launcher/features/minecraft/use-copy-address.ts';
import { exceptToldByState, useMcServerStart } from '#launcher/features/minecraft/use-mc-server-start.ts';
import { usePluginExchange } from '#launcher/features/minecraft/use-plugin-exchange.ts';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { gamePageEngine } from './engine.ts';

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
}

/** Controls a Minecraft game's local server. */
export function useMinecraftControls({ game, liveGame }: Options) {
  const t = useT();
  const { data: mcState } = useMcServerState(game.id, gamePageEngine(liveGame).isMinecraft);
  const serverStart = useMcServerStart(exceptToldByState(notifyFailure, ['JAVA_NOT_FOUND']));
  const stop = useMcStopServer();
  const restart = useMcRestartServer();
  const java = useMcInstallJava();
  const change = useMcUpdateConfig();
  const plugin = usePluginExchange(game.id);
  const address = useCopyAddress();
  const { error, attempt } = useAttempt();
  // One value for both dialogs, so they can't be open together.
  const [opened, setOpened] = useState<'setup' | 'wizard' | null>(null);
  const [message, setMessage] = useState<string | null>(null);

  // Called by the plugin exchange when it has to wait for the server. `wasUp` tells a server that
  // is being stopped for the update from one that was already stopping.
  const onStopping = (wasUp: boolean) =>
    setMessage(
      wasUp
        ? t('Stopping your Minecraft server before updating...')
        : t('Waiting for your Minecraft server to finish stopping...'),
    );

  function startServer(): void {
    // The last update may have left the text that the server is still off, which a start makes
    // untrue.
    setMessage(null);
    void serverStart.requestStart(liveGame);
  }

  return {
    mcState,
    serverStart,
    startServer,
    /** For a server whose Java is missing or too old. */
    async installJavaAndStart() {
      try {
        // The argument is evaluated first: Java is installed, its result is spread into the game's
        // config, and then the config is saved. If either step fails, the server isn't started.
        await change.mutateAsync({ gameId: game.id, ...(await java.mutateAsync()) });
        startServer();
      } catch (failure) {
        notifyFailure(failure, t('Setup failed'));
      }
    },
    installingJava: java.isPending,
    stopServer: () =>
      stop.mutate(game.id, { onError: (failure) => notifyFailure(failure, t('Failed to stop server')) }),
    restartServer: () =>
      restart.mutate(game.id, {
        onError: (failure) => notifyFailure(failure, t('Failed to restart server')),
      }),
    copyServerIp: address.copy,
    bannerIpCopied: address.copied,

    /** Stops the server without asking, and leaves it off. */
    async runMcPluginUpdate() {
      const version = liveGame.modVersion ?? '';
      setMessage(null);
      // `attempt` yields a truthy value on success. The texts set by `onStopping` in the meantime
      // are replaced below either way: by the outcome, or by null so that just the error shows.
      const isDone = await attempt(t('Plugin update failed'), () =>
        plugin.exchange('install', { onStopping }),
      );
      setMessage(isDone ? t('Plugin updated to v{version}. Your server is still off.', { version }) : null);
    },
    pluginUpdateNeedsStop: isServerUp(mcState),
    pluginUpdatePending: plugin.pending !== null,
    mcPluginUpdateMessage: message,
    mcPluginUpdateError: error,

    // Without a config, which includes a state that hasn't loaded yet, the wizard opens.
    openServerSetup: () => setOpened(mcState?.config ? 'setup' : 'wizard'),
    showMcSetup: opened === 'setup',
    showMcWizard: opened === 'wizard',
    closeMcSetup: () => setOpened(null),
    closeMcWizard: () => setOpened(null),
  };
}
