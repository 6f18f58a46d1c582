import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import type { Clock } from '#shared/clock.ts';
import { log } from '../engine-host.ts';
import type { NativeKeyboard } from './press-chord.ts';
import { createWindowsKeyboard } from './windows-keyboard.ts';

const ADDON = 'keyboard.node';
const load = createRequire(import.meta.url);

/** The installed module first, then the builds of a development checkout. */
function addonPaths(resourcesDir: string): string[] {
  const appDir = dirname(resourcesDir);
  const builds = [['prebuilt'], ['build', 'Release']];
  return [
    join(resourcesDir, ADDON),
    ...builds.flatMap((build) =>
      [dirname(appDir), appDir].map((folder) => join(folder, 'native', 'keyboard', ...build, ADDON)),
    ),
  ];
}

const isKeyboard = (module: Partial<NativeKeyboard> | null): module is NativeKeyboard =>
  typeof module?.keyDown === 'function' && typeof module.keyUp === 'function';

function tryLoadAddon(resourcesDir: string, clock: Clock): NativeKeyboard | null {
  const attempt = (path: string, open: () => Partial<NativeKeyboard> | null): NativeKeyboard | null => {
    try {
      const module = open();
      if (!isKeyboard(module)) return null;
      log('info', 'Keyboard: native addon loaded', { path });
      return module;
    } catch {
      return null;
    }
  };
  for (const path of addonPaths(resourcesDir)) {
    const module = attempt(path, () => load(path));
    if (module) return module;
  }
  return process.platform === 'win32'
    ? attempt('koffi', () => createWindowsKeyboard(load('koffi'), clock))
    : null;
}

/** Tries once; a missing module stays missing until the next start. */
export function keyboardLoader(resourcesDir: string, clock: Clock): () => NativeKeyboard | null {
  let loaded: NativeKeyboard | null | undefined;
  return () => {
    if (loaded === undefined) loaded = tryLoadAddon(resourcesDir, clock);
    return loaded;
  };
}
