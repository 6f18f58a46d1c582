import { join } from 'node:path';
import { getEngineHost } from '../../mods/engine-host.ts';

/** A file that ships beside the application. */
export const runtimeResource = (name: string): string =>
  join(getEngineHost().resourcesDir(), 'call-of-duty-zombies', name);
