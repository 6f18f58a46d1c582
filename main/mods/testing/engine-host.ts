import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { vi } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import type { EngineHost } from '../engine-host.ts';
import { setEngineHost } from '../engine-host.ts';

// What is tested with it writes many real files, for which a busy machine needs its time.
vi.setConfig({ testTimeout: 60_000 });

/** A fake host for the mod engines, with folders of its own. `serve` sets the responses of its network. */
export async function testEngineHost() {
  const root = await temporaryFolder();
  const folders = { data: join(root, 'data'), temp: join(root, 'temp'), game: join(root, 'game') };
  for (const folder of Object.values(folders)) await mkdir(folder);
  const answers = new Map<string, () => Response>();
  const opened: string[] = [];
  const host: EngineHost = {
    appDataDir: () => folders.data,
    tempDir: () => folders.temp,
    resourcesDir: () => root,
    isDev: false,
    fetch: async (url) => answers.get(url)?.() ?? new Response('', { status: 404 }),
    openExternal: async (url) => void opened.push(url),
    openPath: async (path) => {
      opened.push(path);
      return '';
    },
    showOpenDialog: async () => ({ canceled: true, filePaths: [] }),
    log: () => {},
    signModDownloadUrl: async (gameId) => `https://files.example/signed/${gameId}`,
  };
  setEngineHost(host);
  return {
    ...folders,
    root,
    host,
    /** The addresses and folders that were opened. */
    opened,
    serve(url: string, content: Uint8Array | (() => Response)): void {
      answers.set(url, typeof content === 'function' ? content : () => new Response(content.slice()));
    },
  };
}
