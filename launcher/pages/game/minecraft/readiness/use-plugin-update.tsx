import { useState } from 'react';
import { isMcPluginUpdateAvailable } from '#launcher/features/minecraft/minecraft-server.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GamePageController } from '../../use-game-page-controller.ts';

export interface PluginUpdate {
  version: string;
  pending: boolean;
  onUpdate: () => void;
}

/** The offer of a newer plugin, if there is one, and the question that a running server calls for. */
export function usePluginUpdate({ page: { liveGame }, minecraft }: GamePageController) {
  const t = useT();
  const [isAsking, setAsking] = useState(false);
  const config = minecraft.mcState?.config;

  function update(): void {
    setAsking(false);
    void minecraft.runMcPluginUpdate();
  }

  const offer: PluginUpdate | null =
    config && isMcPluginUpdateAvailable(liveGame, config)
      ? {
          version: liveGame.modVersion ?? '',
          pending: minecraft.pluginUpdatePending,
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
