import { join } from 'node:path';
import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import { CodedError } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import type { McContext } from '../context.ts';
import { isFile } from '../files/disk.ts';
import { findFreePort } from '../files/ports.ts';
import { setServerProperties } from '../files/properties-file.ts';
import type { McMachine } from '../machine.ts';
import { javaHomeProgram } from '../sources/find-java.ts';
import { detectJava } from '../sources/legacy-java.ts';
import type { StoredServerConfig } from '../store.ts';
import { isV2Config } from '../store.ts';

export const javaOf = (machine: McMachine, { javaPath }: StoredServerConfig): string =>
  javaPath ?? javaHomeProgram(machine) ?? 'java';

/** The current setup can't reinstall a legacy server's Java, but any other on this machine will do. */
export async function replaceMissingJava({ store, machine }: McContext, gameId: string): Promise<void> {
  const config = store.requireServerConfig(gameId);
  if (isV2Config(config) || !config.javaPath || (await isFile(config.javaPath))) return;
  const { path: javaPath } = await detectJava(machine);
  if (javaPath) await store.patchServerConfig(gameId, { javaPath });
}

export function javaArguments(config: StoredServerConfig): string[] {
  const { jvmFlags = [], ramGb, serverJar } = config;
  const flags = isV2Config(config) ? jvmFlags.filter((flag) => !/^-Xm[sx]/.test(flag)) : [];
  return [...flags, `-Xmx${ramGb}G`, `-Xms${Math.min(1, ramGb)}G`, '-jar', serverJar, 'nogui'];
}

export async function checkServerJar({ serverDir, serverJar }: StoredServerConfig): Promise<void> {
  const path = join(serverDir, serverJar);
  if (!(await isFile(path)))
    throw new CodedError('JAR_MISSING', fillParams(MINECRAFT_FAILURES.jarMissing, { path }));
}

/** Another program may have taken the port since the setup, and then no gift would arrive. */
export async function secureRconPort({ store }: McContext, gameId: string): Promise<void> {
  const config = store.requireServerConfig(gameId);
  if (!isV2Config(config) || !config.rconPort) return;
  const rconPort = await findFreePort(config.rconPort);
  if (rconPort !== config.rconPort) await store.patchServerConfig(gameId, { rconPort });
  await setServerProperties(config.serverDir, { 'rcon.port': rconPort });
}
