import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';

/**
 * Electron's program, where its package has it; KELVORI_ELECTRON names another one, or none when it is empty. The
 * package itself isn't loaded: it would start a download.
 * @returns {string | null}
 */
export function findElectron(env = process.env) {
  if (env.KELVORI_ELECTRON !== undefined) return env.KELVORI_ELECTRON || null;
  try {
    const folder = dirname(createRequire(import.meta.url).resolve('electron/package.json'));
    const program = join(folder, 'dist', readFileSync(join(folder, 'path.txt'), 'utf8'));
    return existsSync(program) ? program : null;
  } catch {
    return null;
  }
}
