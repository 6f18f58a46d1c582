import { useState } from 'react';
import { isMcPluginUpdateAvailable } from '#launcher/features/minecraft/minecraft-server.ts';
import type { McLocalServer } from '#launcher/features/minecraft/use-mc-local-server.tsx';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../../use-game-page-controller.ts';

export interface PluginUpdate {
  version: string;
  /** The server has to go to this version of Minecraft, and gets the plugin with it. */
  serverVersion: string | null;
  pending: boolean;
  onUpdate: () => void;
}

/** The offer of a newer plugin, if there is one, and the question that a running server calls for. */
export function usePluginUpdate(
  { page: { liveGame }, minecraft }: GamePageController,
  server?: Pick<McLocalServer, 'issueContext' | 'update' | 'updatePending'>,
) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  const config = minecraft.mcState?.config;
  const serverVersion = server?.issueContext.neededVersion ?? null;

  function update(): void {
    setAsking(false);
    if (serverVersion) server?.update();
    else void minecraft.runMcPluginUpdate();
  }

  const offer: PluginUpdate | null =
    config && isMcPluginUpdateAvailable(liveGame, config)
      ? {
          version: liveGame.modVersion ?? '',
          serverVersion,
          pending: minecraft.pluginUpdatePending || server?.updatePending === true,
          onUpdate: minecraft.pluginUpdateNeedsStop ? () => setAsking(true) : update,
        }
      : null;
  const question = isAsking && (
    <QgConfirm
      title={t('Stop your server?')}
      confirmLabel={t('Stop and update')}
      onConfirm={update}
      onClose={() => setAsking(false)}
    >
      {t(
        'We need to close your Minecraft server before the plugin update can begin. Allow the app to stop it now?',
      )}
    </QgConfirm>
  );
  return { offer, question };
}
