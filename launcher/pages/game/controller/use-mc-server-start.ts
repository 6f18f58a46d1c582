/*
 * Starts a server directly when no other one is running, and otherwise parks the request in
 * `conflict` until the user decides. `confirmSwitch` carries out the parked request and
 * `cancelConflict` drops it. Failures end in a notice, so callers needn't catch them.
 */
import { useState } from 'react';
import { readOtherRunningServer, useMcStartServer, useMcSwitchServer } from '#launcher/data/minecraft.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useT } from '#launcher/kit/text.ts';

type Target = { id: string; name: string };

/** Another game's server is running, and only one can run at a time. */
export interface McStartConflict {
  runningName: string;
  target: Target;
}

/** Starts a game's Minecraft server, and asks before stopping another one. */
export function useMcServerStart() {
  const t = useT();
  const start = useMcStartServer();
  const change = useMcSwitchServer();
  const [conflict, setConflict] = useState<McStartConflict | null>(null);

  return {
    conflict,
    isPending: start.isPending || change.isPending,
    async requestStart(target: Target) {
      try {
        const running = await readOtherRunningServer(target.id);
        if (running) setConflict({ runningName: running.name, target });
        else await start.mutateAsync(target.id);
      } catch (error) {
        notifyFailure(error, t('Failed to start server'));
      }
    },
    async confirmSwitch() {
      if (!conflict) return;
      // Closes the question before the switch begins. The `conflict` of this render still holds
      // the target for the call below.
      setConflict(null);
      await change
        .mutateAsync(conflict.target.id)
        .catch((error) => notifyFailure(error, t('Failed to switch server')));
    },
    cancelConflict: () => setConflict(null),
  };
}
