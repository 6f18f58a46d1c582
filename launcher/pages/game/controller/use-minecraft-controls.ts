import { useRef, useState } from 'react';
import { copyText } from '#launcher/data/copy-text.ts';
import {
  useMcInstallPlugin,
  useMcRestartServer,
  useMcServerState,
  useMcStopServer,
} from '#launcher/data/minecraft.ts';
import { MC_SERVER_ADDRESS } from '#launcher/data/minecraft-server.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { setupOpts } from '#launcher/data/setup.ts';
import { useT } from '#launcher/kit/text.ts';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { errorText } from '#shared/result.ts';
import { gamePageEngine } from './engine.ts';
import { useMcServerStart } from './use-mc-server-start.ts';

const COPIED_MS = 2000;
const STOP_READS = 40;
const STOP_PAUSE_MS = 500;

interface Options {
  game: CatalogGame;
  liveGame: CatalogGame;
}

const readState = (gameId: string) =>
  queryClient.fetchQuery({ ...setupOpts.mcServerState(gameId), staleTime: 0 });

async function hasStopped(gameId: string): Promise<boolean> {
  for (let read = 1; read <= STOP_READS; read++) {
    if ((await readState(gameId)).status === 'stopped') return true;
    if (read < STOP_READS) await new Promise((resume) => setTimeout(resume, STOP_PAUSE_MS));
  }
  return false;
}

/** Controls a Minecraft game's local server. */
export function useMinecraftControls({ game, liveGame }: Options) {
  const t = useT();
  const { data: mcState } = useMcServerState(game.id, gamePageEngine(liveGame).isMinecraft);
  const serverStart = useMcServerStart();
  const stop = useMcStopServer();
  const restart = useMcRestartServer();
  const installPlugin = useMcInstallPlugin();
  const [opened, setOpened] = useState<'setup' | 'wizard' | null>(null);
  const [copied, showCopied] = useShortNote<true>(COPIED_MS);
  const [message, setMessage] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);
  /** Whether the confirmation to stop the server is open. */
  const [asksToStop, setAsksToStop] = useState(false);
  const answerQuestion = useRef<(mayStop: boolean) => void>(undefined);

  const needsStop = mcState?.status === 'running' || mcState?.status === 'starting';

  async function waitUntilStopped(): Promise<void> {
    if (await hasStopped(game.id)) return;
    throw new Error(t('The server is still shutting down. Try the update again once it has stopped.'));
  }

  async function updatePlugin(mayStop: () => Promise<boolean>): Promise<void> {
    const { modFileUrl: url, modVersion: version = '' } = liveGame;
    if (!url) return;
    setMessage(null);
    setError(null);
    try {
      if (needsStop) {
        if (!(await mayStop())) return;
        setMessage(t('Stopping your Minecraft server before updating...'));
        await stop.mutateAsync(game.id);
        await waitUntilStopped();
      } else if (mcState?.status === 'stopping') {
        setMessage(t('Waiting for your Minecraft server to finish stopping...'));
        await waitUntilStopped();
      }
      await installPlugin.mutateAsync({ gameId: game.id });
      setMessage(t('Plugin updated to v{version}. Your server is still off.', { version }));
    } catch (failure) {
      setError(errorText(failure, t('Plugin update failed')));
    }
  }

  const askToStop = () =>
    new Promise<boolean>((resolve) => {
      answerQuestion.current = resolve;
      setAsksToStop(true);
    });

  return {
    mcState,
    serverStart,
    startServer: () => void serverStart.requestStart({ id: liveGame.id, name: liveGame.name }),
    stopServer: () =>
      stop.mutate(game.id, { onError: (failure) => notifyFailure(failure, t('Failed to stop server')) }),
    restartServer: () =>
      restart.mutate(game.id, {
        onError: (failure) => notifyFailure(failure, t('Failed to restart server')),
      }),
    async copyServerIp() {
      if (await copyText(MC_SERVER_ADDRESS)) showCopied(true);
    },
    bannerIpCopied: copied !== null,

    handleMcPluginUpdate: () => updatePlugin(askToStop),
    /** For callers that have asked already. */
    runMcPluginUpdate: () => updatePlugin(async () => true),
    pluginUpdateNeedsStop: needsStop,
    pluginUpdatePending: installPlugin.isPending || stop.isPending,
    mcPluginUpdateMessage: message,
    mcPluginUpdateError: error,
    asksToStop,
    answerStopQuestion(mayStop: boolean) {
      setAsksToStop(false);
      answerQuestion.current?.(mayStop);
    },

    openServerSetup: () => setOpened(mcState?.config ? 'setup' : 'wizard'),
    showMcSetup: opened === 'setup',
    showMcWizard: opened === 'wizard',
    closeMcSetup: () => setOpened(null),
    closeMcWizard: () => setOpened(null),
  };
}
