import { win32 } from 'node:path';
import { text } from 'node:stream/consumers';
import { withArchive } from '#node/archive.ts';
import { placeOf } from '../../mods/ledger/footprint-files.ts';
import type { StoredServerConfig } from '../store.ts';

const DESCRIPTORS = ['plugin.yml', 'paper-plugin.yml'];

/** Null when the JAR doesn't tell. */
const pluginNameIn = (jar: string): Promise<string | null> =>
  withArchive(
    jar,
    async (files) => {
      const descriptor = files.find(({ name }) => DESCRIPTORS.includes(name));
      const yaml = descriptor ? await text(descriptor.read()) : '';
      return /^name:\s*["']?([\w.-]+)/m.exec(yaml)?.[1] ?? null;
    },
    { allowDuplicates: true },
  ).catch(() => null);

/** Tells the game's own plugins from the streamer's. A server names a plugin by its file, or by the name inside it. */
export async function gamePluginTest({
  serverDir,
  pluginFiles,
}: StoredServerConfig): Promise<(plugin: string) => boolean> {
  const jars = pluginFiles.filter((rel) => /^plugins\/[^/]+\.jar$/i.test(rel));
  const names = await Promise.all(jars.map((rel) => pluginNameIn(placeOf(serverDir, rel))));
  return (plugin) => {
    if (plugin.endsWith('.jar')) return jars.includes(`plugins/${win32.basename(plugin)}`);
    return names.some((name) => name === null || name === plugin);
  };
}
