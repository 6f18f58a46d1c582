import { useState } from 'react';
import {
  readServerState,
  useMcInstallPlugin,
  useMcReinstallPlugin,
  useMcStopServer,
} from '#launcher/data/minecraft.ts';
import { useT } from '#launcher/kit/text.ts';
import type { McServerState } from '#shared/minecraft/server.ts';
import { isServerActive, isServerUp } from './minecraft-server.ts';
import { useServerUpdate } from './use-server-update.ts';

const POLL_MS = 500;
/** A server that hangs is killed after a minute. */
const STOP_LIMIT_MS = 65_000;

/** A server that reports an error may still hold its files. */
const holdsFiles = (state: McServerState) => isServerActive(state) || state.pid !== null;

async function waitUntilEnded(gameId: string): Promise<boolean> {
  for (let waited = 0; holdsFiles(await readServerState(gameId)); waited += POLL_MS) {
    if (waited >= STOP_LIMIT_MS) return false;
    await new Promise((resume) => setTimeout(resume, POLL_MS));
  }
  return true;
}

export type ExchangeKind = 'install' | 'reinstall';

interface Options {
  onStopping?: (wasUp: boolean) => void;
  /** Brings back a server that was up, also after a failure. */
  startAgain?: () => Promise<void>;
}

/** Exchanges a server's plugin while the server is off: Windows locks the files of a running one. */
export function usePluginExchange(gameId: string) {
  const t = useT();
  const stop = useMcStopServer();
  const install = useMcInstallPlugin();
  const reinstall = useMcReinstallPlugin();
  const update = useServerUpdate(gameId);
  const writes = {
    install: () => install.mutateAsync({ gameId }),
    reinstall: () => reinstall.mutateAsync({ gameId }),
    server: () => update.mutateAsync(),
  };
  const [pending, setPending] = useState<ExchangeKind | 'server' | null>(null);

  /** Resolves to whether the server was up. "server" only begins the setup that also brings the plugin. */
  async function exchange(
    kind: ExchangeKind | 'server',
    { onStopping, startAgain }: Options = {},
  ): Promise<boolean> {
    let wasUp = false;
    setPending(kind);
    try {
      const state = await readServerState(gameId);
      wasUp = isServerUp(state);
      if (holdsFiles(state)) {
        onStopping?.(wasUp);
        await stop.mutateAsync(gameId);
        if (!(await waitUntilEnded(gameId)))
          throw new Error(t('The server is still shutting down. Try the update again once it has stopped.'));
      }
      await writes[kind]();
      return wasUp;
    } finally {
      if (wasUp) await startAgain?.();
      setPending(null);
    }
  }

  return { exchange, pending };
}
