import type { McSetupPlan, McSetupStepKey } from '#shared/minecraft/server.ts';
import type { McMachine } from '../machine.ts';
import type { McSetupGame } from '../setup-game.ts';
import { getDefaultLocationInfo } from '../sources/default-location.ts';
import { findUsableJava } from '../sources/find-java.ts';
import { findVanillaFolder } from '../sources/installs.ts';
import { resolveJavaRuntime } from '../sources/java-sources.ts';
import { resolvePaperBuild, resolvePaperVersionInfo, resolveViaPlugins } from '../sources/paper.ts';
import { setupSteps } from './runs.ts';

type Item = Omit<McSetupPlan['items'][number], 'key'>;

/** The total size of the files; null when the lookup fails. */
const sizeOr = (lookup: Promise<{ size?: number } | { size: number }[]>): Promise<number | null> =>
  lookup.then(
    (found) => (Array.isArray(found) ? found.reduce((sum, { size }) => sum + size, 0) : (found.size ?? null)),
    () => null,
  );

async function planJava(machine: McMachine, serverVersion: string) {
  const info = await resolvePaperVersionInfo(machine, serverVersion).catch(() => null);
  if (!info) return { item: { label: 'Java', sizeBytes: null }, found: null };
  const [own, runtime] = await Promise.all([
    findUsableJava(machine, info.javaMinimum, 'system'),
    findUsableJava(machine, info.javaMinimum, 'runtime'),
  ]);
  const download = runtime
    ? { sizeBytes: 0, note: 'Already downloaded' }
    : { sizeBytes: await sizeOr(resolveJavaRuntime(machine, info.javaMinimum)) };
  return {
    item: { label: `Java ${info.javaMinimum}`, ...download },
    found: own && { version: String(own.major), path: own.path },
  };
}

/** What a setup would install, and what it finds on this machine. */
export async function getSetupPlan(machine: McMachine, game: McSetupGame): Promise<McSetupPlan> {
  const { name, serverVersion } = game;
  const [location, minecraftDir, java, serverSize, viaSize] = await Promise.all([
    getDefaultLocationInfo(machine, name),
    findVanillaFolder(machine),
    planJava(machine, serverVersion),
    sizeOr(resolvePaperBuild(machine, serverVersion)),
    sizeOr(resolveViaPlugins(machine, serverVersion)),
  ]);
  const gameMode = { sizeBytes: null, ...(!game.modFileUrl && { note: 'Not published yet' }) };
  const items: Record<McSetupStepKey, Item> = {
    java: java.item,
    server: { label: `Minecraft server ${serverVersion}`, sizeBytes: serverSize },
    plugin: { label: `${name} game mode`, ...gameMode },
    map: { label: `${name} map`, ...gameMode },
    via: { label: 'Any-version support', sizeBytes: viaSize },
    serversDat: {
      label: 'Add to your Minecraft server list',
      sizeBytes: null,
      ...(!minecraftDir && { note: 'Minecraft launcher folder not found' }),
    },
  };
  return {
    gameId: game.id,
    serverVersion,
    items: setupSteps(game).map((key) => ({ key, ...items[key] })),
    javaFound: java.found,
    recommendedRamGb: location.recommendedRamGb,
    systemRamGb: location.systemRamGb,
    defaultDir: location.recommendedPath,
    minecraftDirFound: minecraftDir !== null,
  };
}
