import { isUtf8 } from 'node:buffer';
import { join } from 'node:path';
import { writeFileAtomic } from '#node/files.ts';
import { keyedQueue } from '#shared/async.ts';
import { readIfPresent } from './disk.ts';
import type { PropertyValues } from './properties.ts';
import { getServerProperty, withProperties } from './properties.ts';

export const PROPERTIES_FILE = 'server.properties';
export const EULA_FILE = 'eula.txt';

/** Runs one change of a server's properties after the other. */
export const propertiesInTurn = keyedQueue();

/** The server reads its files as UTF-8 where they are that, else as Latin-1. */
async function readSetting(path: string, key: string): Promise<string | null> {
  const bytes = await readIfPresent(path);
  return bytes && getServerProperty(bytes.toString(isUtf8(bytes) ? 'utf8' : 'latin1'), key);
}

export const readServerProperty = (serverDir: string, key: string): Promise<string | null> =>
  readSetting(join(serverDir, PROPERTIES_FILE), key);

export async function readMaxPlayers(serverDir: string): Promise<number | null> {
  const slots = Number.parseInt((await readServerProperty(serverDir, 'max-players')) ?? '', 10);
  return Number.isNaN(slots) ? null : slots;
}

/** The file's new bytes; null when the edit changes nothing. Latin-1 keeps the other lines byte for byte. */
export async function editedProperties(
  serverDir: string,
  edit: (text: string) => string,
): Promise<Buffer | null> {
  const before = (await readIfPresent(join(serverDir, PROPERTIES_FILE)))?.toString('latin1') ?? '';
  const after = edit(before);
  return after === before.replaceAll('\r\n', '\n') || after === before ? null : Buffer.from(after, 'latin1');
}

/** Sets these keys, escaped by the caller, and leaves the rest. A missing file begins as the template. */
export const setServerProperties = (
  serverDir: string,
  values: PropertyValues,
  template = '',
): Promise<void> =>
  propertiesInTurn(serverDir, async () => {
    const bytes = await editedProperties(serverDir, (text) => withProperties(text || template, values));
    if (bytes) await writeFileAtomic(join(serverDir, PROPERTIES_FILE), bytes);
  });

export const writeEula = (serverDir: string): Promise<void> =>
  writeFileAtomic(join(serverDir, EULA_FILE), 'eula=true\n');

export const isEulaAccepted = async (serverDir: string): Promise<boolean> =>
  (await readSetting(join(serverDir, EULA_FILE), 'eula'))?.toLowerCase() === 'true';
