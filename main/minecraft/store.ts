import { readFileSync } from 'node:fs';
import { copyFile } from 'node:fs/promises';
import { join } from 'node:path';
import { z } from 'zod';
import { writeJsonAtomic } from '#node/files.ts';
import { keyedQueue } from '#shared/async.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { McAdmin, McServerConfig } from '#shared/minecraft/server.ts';
import { CodedError } from '#shared/result.ts';
import { isMissing } from './files/disk.ts';
import type { McMachine } from './machine.ts';

const CONFIG_FILE = 'mc-server-configs.json';

export type McServerPack = NonNullable<McServerConfig['pack']> & {
  /** As written into `server.properties`. */
  properties?: Record<string, string>;
};

/** A game's server as it is stored. The RCON password stays in this process. */
export type StoredServerConfig = McServerConfig & {
  /** Relative to the server's folder, with "/". */
  pluginFiles: string[];
  pluginFileHashes?: Record<string, string>;
  viaFiles?: string[];
  viaFileHashes?: Record<string, string>;
  /** The last exchange of files that was completed; tells a finished journal from an interrupted one. */
  exchangeId?: string;
  pack?: McServerPack;
  /** Of the server's JAR as the application placed it. */
  serverJarHash?: string;
  installJava: boolean;
  paperBuild?: number;
  jvmFlags?: string[];
  javaSource?: 'manual' | 'system' | 'runtime';
  /** The lowest major version that runs this server. */
  javaMinimum?: number;
  rconPort?: number;
  rconPassword?: string;
};

export const isV2Config = (config: McServerConfig | null): boolean => config?.stack === 'v2';
export const adminModeOf = ({ admin }: McServerConfig): McAdmin => admin ?? { mode: 'first-join' };

/** Fills in what earlier versions didn't store; every other field passes as it is. */
const storedConfig = z.looseObject({
  serverDir: z.string(),
  serverJar: z.string().catch(''),
  pluginInstalled: z.boolean().catch(false),
  pluginVersion: z.string().nullable().catch(null),
  pluginFiles: z.array(z.string()).catch([]),
  paperJarManaged: z.boolean().catch(false),
  eulaAccepted: z.boolean().catch(false),
  ramGb: z.number().catch(4),
  maxPlayers: z.number().catch(10),
  adminAssigned: z.boolean().catch(false),
  javaPath: z.string().nullable().catch(null),
  installJava: z.boolean().catch(false),
});

type Configs = Map<string, StoredServerConfig>;

/** Null for a missing file. Throws while another program locks it. */
function readText(path: string): string | null {
  try {
    return readFileSync(path, 'utf8');
  } catch (error) {
    if (isMissing(error)) return null;
    throw error;
  }
}

function readConfigs(path: string): { configs: Configs; isDamaged: boolean } {
  const configs: Configs = new Map();
  const text = readText(path);
  if (text === null) return { configs, isDamaged: false };
  try {
    const stored = z.record(z.string(), z.unknown()).parse(JSON.parse(text));
    for (const [gameId, value] of Object.entries(stored)) {
      const { data } = storedConfig.safeParse(value);
      if (data) configs.set(gameId, data);
    }
    return { configs, isDamaged: configs.size < Object.keys(stored).length };
  } catch {
    return { configs, isDamaged: true };
  }
}

/** Every game's server record. A change becomes visible once it is on the disk; records are never edited in place. */
export function createServerStore({ folders, clock }: Pick<McMachine, 'folders' | 'clock'>) {
  const path = join(folders.userData, CONFIG_FILE);
  const inTurn = keyedQueue();
  let cache: ReturnType<typeof readConfigs> | null = null;
  const load = () => (cache ??= readConfigs(path));

  /** Empty while another program locks the file. That isn't cached, and a save fails rather than overwrite the file. */
  function loadAllConfigs(): ReadonlyMap<string, StoredServerConfig> {
    try {
      return load().configs;
    } catch {
      return new Map();
    }
  }

  const save = <T>(change: (configs: Configs) => T): Promise<T> =>
    inTurn(path, async () => {
      const configs = new Map(load().configs);
      const result = change(configs);
      if (load().isDamaged) {
        await copyFile(path, `${path}.unreadable-${clock.now()}`).catch((error) => {
          if (!isMissing(error)) throw error;
        });
      }
      await writeJsonAtomic(path, Object.fromEntries(configs), { mode: 0o600 });
      cache = { configs, isDamaged: false };
      return result;
    });

  const getServerConfig = (gameId: string): StoredServerConfig | null => loadAllConfigs().get(gameId) ?? null;

  function requireServerConfig(gameId: string): StoredServerConfig {
    const config = getServerConfig(gameId);
    if (config) return config;
    throw new CodedError('NO_SERVER', MINECRAFT_FAILURES.noServer);
  }

  return {
    loadAllConfigs,
    getServerConfig,
    requireServerConfig,
    setServerConfig: (gameId: string, config: StoredServerConfig): Promise<StoredServerConfig> =>
      save((configs) => {
        configs.set(gameId, config);
        return config;
      }),
    /** Applies to the record as it stands when its turn comes. `undefined` removes a field. */
    patchServerConfig: (gameId: string, patch: Partial<StoredServerConfig>): Promise<StoredServerConfig> =>
      save((configs) => {
        const config = { ...requireServerConfig(gameId), ...patch };
        configs.set(gameId, config);
        return config;
      }),
    removeServerConfig: (gameId: string): Promise<void> => save((configs) => void configs.delete(gameId)),
    settled: (): Promise<void> => inTurn(path, async () => {}),
  };
}

export type ServerStore = ReturnType<typeof createServerStore>;
