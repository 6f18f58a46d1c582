import { useMutation } from '@tanstack/react-query';
import { readServerState, useMcMigrateV2, useMcSetupV2 } from '#launcher/data/minecraft.ts';
import { isLegacyServer } from './minecraft-server.ts';

/** Sets a game's server up again where it is: by the migration while it is of the older kind, else as stored. */
export function useServerUpdate(gameId: string) {
  const migrate = useMcMigrateV2();
  const setup = useMcSetupV2();
  return useMutation({
    async mutationFn() {
      const state = await readServerState(gameId);
      if (!state.config || isLegacyServer(state)) return migrate.mutateAsync(gameId);
      const { serverDir: targetDir, ramGb, admin, eulaAccepted: acceptEula } = state.config;
      return setup.mutateAsync({ gameId, targetDir, ramGb, admin, acceptEula, java: { kind: 'auto' } });
    },
    meta: { showsOwnErrors: true },
  });
}
