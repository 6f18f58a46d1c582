import { join } from 'node:path';
import { pathExists } from '#node/paths.ts';
import type { EngineHandler } from '../mods/engine-handler.ts';
import { getEngineHost } from '../mods/engine-host.ts';
import { openFolder } from './open-folder.ts';

/** The game's folder is that of its server, which has a manager of its own to install and start it. */
export const minecraftHandler: EngineHandler = {
  async inspect(folder, { id }) {
    const server = getEngineHost().getServerConfig?.(id);
    return {
      installed: server?.pluginInstalled ?? false,
      runtimePresent: server ? await pathExists(join(folder, server.serverJar)) : false,
      runtimeManagedByUs: server?.paperJarManaged ?? false,
    };
  },

  openFolder,
};
