import { useState } from 'react';
import { IpcError } from '#launcher/data/ipc-error.ts';
import { readOtherRunningServer, useMcStartServer, useMcSwitchServer } from '#launcher/data/minecraft.ts';
import { useT } from '#launcher/kit/text.ts';

type Target = { id: string; name: string };

/** Another game's server is running, and only one can run at a time. */
export interface McServerConflict {
  runningName: string;
  target: Target;
}

/** `what` names what failed, for an error without words of its own. */
export type OnFailure = (error: unknown, what: string) => void;

/** For pages that show the server's state, which tells these refusals too, with the button that mends them. */
export const exceptToldByState =
  (onFailure: OnFailure, told = ['JAVA_NOT_FOUND', 'EULA_NOT_ACCEPTED']): OnFailure =>
  (error, what) => {
    if (!(error instanceof IpcError && told.includes(error.code))) onFailure(error, what);
  };

/** What a dialog needs to ask about a conflict. */
export interface McConflictQuestion {
  conflict: McServerConflict | null;
  pending: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Starts a game's Minecraft server, and asks before stopping another one. */
export function useMcServerStart(onFailure: OnFailure) {
  const t = useT();
  const start = useMcStartServer();
  const change = useMcSwitchServer();
  const [conflict, setConflict] = useState<McServerConflict | null>(null);
  const isPending = start.isPending || change.isPending;

  async function requestStart({ id, name }: Target): Promise<void> {
    try {
      const running = await readOtherRunningServer(id);
      if (running) setConflict({ runningName: running.name, target: { id, name } });
      else await start.mutateAsync(id);
    } catch (error) {
      onFailure(error, t('Failed to start server'));
    }
  }

  function confirmSwitch(): void {
    if (!conflict) return;
    setConflict(null);
    change.mutateAsync(conflict.target.id).catch((error) => onFailure(error, t('Failed to switch server')));
  }

  const question: McConflictQuestion = {
    conflict,
    pending: isPending,
    onConfirm: confirmSwitch,
    onCancel: () => setConflict(null),
  };
  return { requestStart, isPending, question };
}
