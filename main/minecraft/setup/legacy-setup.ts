import { mkdir } from 'node:fs/promises';
import { basename, dirname, join, resolve } from 'node:path';
import type { McNewServer } from '#shared/channels/minecraft.ts';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { textKey } from '#shared/text-key.ts';
import type { McContext } from '../context.ts';
import { isFile } from '../files/disk.ts';
import { LOOPBACK } from '../files/ports.ts';
import { escapePropertyValue } from '../files/properties.ts';
import {
  isEulaAccepted,
  readMaxPlayers,
  readServerProperty,
  setServerProperties,
  writeEula,
} from '../files/properties-file.ts';
import { detectJava } from '../sources/legacy-java.ts';
import { downloadPinned, PAPER_JAR_NAME, pinnedPaperJar } from '../sources/pinned-files.ts';
import type { StoredServerConfig } from '../store.ts';
import { forgetLastRun, recordFor, refuseFolderOf } from './records.ts';
import { backupBeforeSetup } from './world-operations.ts';

const LOOPBACK_ADDRESS = /^(127\.\d+\.\d+\.\d+|localhost|::1)$/i;

type Facts = Pick<StoredServerConfig, 'serverJar' | 'paperJarManaged'> & Partial<StoredServerConfig>;

/** Claims game and folder, lets `work` prepare the folder, and records a legacy server there. */
async function setUpLegacyServer(
  context: McContext,
  gameId: string,
  serverDir: string,
  work: (base: StoredServerConfig) => Promise<Facts | null>,
): Promise<StoredServerConfig> {
  const { store, guard, machine } = context;
  const other = guard.otherGameIn(serverDir, gameId);
  if (other) return refuseFolderOf(context, other);

  async function prepareAndRecord(): Promise<StoredServerConfig> {
    const base = recordFor(serverDir, store.getServerConfig(gameId));
    const facts = await work(base);
    if (!facts) return base;
    await mkdir(join(serverDir, 'plugins'), { recursive: true });
    const {
      stack,
      serverVersion,
      paperBuild,
      jvmFlags,
      javaSource,
      javaMinimum,
      rconPort,
      rconPassword,
      ...legacy
    } = base;
    const eulaAccepted = await isEulaAccepted(serverDir);
    const { path: javaPath } = await detectJava(machine);
    const config = await store.setServerConfig(gameId, { ...legacy, ...facts, eulaAccepted, javaPath });
    context.recordInstall(gameId, serverDir);
    forgetLastRun(context, gameId);
    return config;
  }
  return guard.withClaim(gameId, 'setup', prepareAndRecord, serverDir);
}

/** One fixed Paper build in the chosen folder. A server that is there already keeps its files and its other settings. */
export function setupNewServer(context: McContext, input: McNewServer): Promise<StoredServerConfig> {
  const { machine } = context;
  const { gameId, ramGb, maxPlayers, acceptEula } = input;
  const serverDir = resolve(input.targetDir);
  const jar = join(serverDir, PAPER_JAR_NAME);

  return setUpLegacyServer(context, gameId, serverDir, async (base) => {
    const hasJar = await isFile(jar);
    if (hasJar && base.serverJar) return null;
    const file = hasJar ? null : await pinnedPaperJar(machine);
    if (file) {
      await mkdir(serverDir, { recursive: true });
      // A world in the folder was made by another server, and this one would convert it.
      await backupBeforeSetup(context, serverDir);
      await downloadPinned(machine, file, jar, {
        what: 'Paper JAR',
        mismatch: MINECRAFT_FAILURES.paperAltered,
      });
    }
    const motd = escapePropertyValue(`${await context.nameOf(gameId)} · Kelvori`);
    await setServerProperties(serverDir, { 'server-ip': LOOPBACK, 'max-players': maxPlayers, motd });
    if (acceptEula) await writeEula(serverDir);
    return {
      serverJar: PAPER_JAR_NAME,
      serverJarHash: file?.sha256,
      paperJarManaged: file !== null,
      ramGb,
      maxPlayers,
    };
  });
}

/** Adopts the server of a JAR that the streamer chooses, as it is. */
export async function browseForServer(context: McContext, gameId: string): Promise<StoredServerConfig> {
  const [jar] = await context.desktop.chooseFiles({
    title: textKey('Select Minecraft Server JAR'),
    filters: [{ name: textKey('JAR Files'), extensions: ['jar'] }],
  });
  if (!jar) throw new CodedError('CANCELLED', 'No file selected');
  const [serverDir, serverJar] = [dirname(jar), basename(jar)];

  return setUpLegacyServer(context, gameId, serverDir, async (base) => {
    const isPrivate = LOOPBACK_ADDRESS.test((await readServerProperty(serverDir, 'server-ip'))?.trim() ?? '');
    return {
      serverJar,
      paperJarManaged: base.paperJarManaged && base.serverJar === serverJar,
      maxPlayers: (await readMaxPlayers(serverDir)) ?? 10,
      // On a public server the first player to join may be anybody.
      admin: isPrivate ? base.admin : { mode: 'off' },
    };
  });
}

export async function pickServerDirectory({ desktop }: McContext): Promise<string> {
  const [folder] = await desktop.chooseFiles({
    title: textKey('Choose folder to install Minecraft server'),
    folders: true,
  });
  if (!folder) throw new CodedError('CANCELLED', 'No folder selected');
  return folder;
}
