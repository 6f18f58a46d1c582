import { useState } from 'react';
// biome-ignore lint/style/noRestrictedImports: this call has no hook in data/ yet
import { api } from '#launcher/data/api.ts';
import { unwrapIpc } from '#launcher/data/ipc-error.ts';
import { useMcStartServer, useMcSwitchServer } from '#launcher/data/minecraft.ts';
import { useT } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';

type Target = { id: string; name: string };

/** Another game's server runs, and only one can. */
export interface McStartConflict {
  runningName: string;
  target: Target;
}

/** Starts a game's Minecraft server, and asks before it takes another one's place. */
export function useMcServerStart(onError?: (message: string) => void) {
  const t = useT();
  const start = useMcStartServer();
  const change = useMcSwitchServer();
  const [conflict, setConflict] = useState<McStartConflict | null>(null);
  const tell = (error: unknown, fallback: string) => onError?.(errorText(error, fallback));

  return {
    conflict,
    isPending: start.isPending || change.isPending,
    async requestStart(target: Target) {
      try {
        const running = unwrapIpc(await api.mcGetRunningServer(target.id));
        if (running) setConflict({ runningName: running.name, target });
        else await start.mutateAsync(target.id);
      } catch (error) {
        tell(error, t('Failed to start server'));
      }
    },
    async confirmSwitch() {
      if (!conflict) return;
      setConflict(null);
      await change
        .mutateAsync(conflict.target.id)
        .catch((error) => tell(error, t('Failed to switch server')));
    },
    cancelConflict: () => setConflict(null),
  };
}
