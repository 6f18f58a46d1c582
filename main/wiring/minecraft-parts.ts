import { errorText } from '#shared/result.ts';
import { minecraftChannels } from '../channels/minecraft.ts';
import { createMinecraftDelivery } from '../minecraft/delivery.ts';
import { realMcMachine } from '../minecraft/machine.ts';
import { QUIT_LIMIT_MS } from '../minecraft/server/servers.ts';
import { createServerManager } from '../minecraft/server-manager.ts';
import { detectMinecraftInstalls } from '../minecraft/sources/installs.ts';
import { clearInstall, setInstall } from '../mods/ledger/ledgers.ts';
import type { Foundation } from './foundation.ts';
import type { ShutdownTask } from './shutdown.ts';

/** Minecraft servers on this machine, and the way of commands to them and to the hosted ones. */
export function joinMinecraft({
  runtime,
  service,
  catalogue,
  flags,
  chooseFiles,
  push,
  version,
  log,
}: Foundation) {
  const machine = realMcMachine({ folders: runtime.folders, version });
  // A machine has one port 25565, and tests run side by side.
  const devPort = !runtime.isPackaged && process.env.KVR_DEV_MINECRAFT_PORT;
  if (devPort) machine.ports = { game: Number(devPort), rcon: 0 };

  const servers = createServerManager({
    machine,
    catalogue,
    desktop: {
      chooseFiles,
      openPath: (path) => runtime.openPath(path),
    },
    isV2Enabled: () => flags.isEnabled('minecraft.local-server-v2'),
    recordInstall(gameId, path) {
      try {
        if (path) setInstall(gameId, { path, sourceHash: '' });
        else clearInstall(gameId);
      } catch (error) {
        // The server has a record of its own, and works without this one.
        log('warn', 'Minecraft: install folder not recorded', { gameId, error: errorText(error) });
      }
    },
    log,
  });
  const ending: ShutdownTask = {
    name: 'Minecraft servers',
    run: () => servers.shutDown(runtime),
    limitMs: QUIT_LIMIT_MS,
  };

  return {
    servers,
    delivery: createMinecraftDelivery({ service, ...servers }),
    detectMinecraftInstalls: () => detectMinecraftInstalls(machine),
    handlers: minecraftChannels({ catalogue, servers, push }),
    ending,
  };
}

export type MinecraftParts = ReturnType<typeof joinMinecraft>;
