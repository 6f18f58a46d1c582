import { win32 } from 'node:path';
import { runPowerShell } from '#node/run.ts';
import type { Machine } from '../machine.ts';
import blockedFilesScript from './blocked-files.ps1?raw';

const QUERY_LIMIT_MS = 10_000;

/** The events that Windows logs when it has blocked a file from loading. */
const blockedEventQuery = (since: number): string =>
  `*[System[(EventID=3033 or EventID=3077) and TimeCreated[@SystemTime>='${new Date(since).toISOString()}']]]`;

const ENTITIES: ReadonlyMap<string, string> = new Map([
  ['amp', '&'],
  ['lt', '<'],
  ['gt', '>'],
  ['quot', '"'],
  ['apos', "'"],
]);

const decodeXml = (text: string): string =>
  text.replace(/&(?:#x([0-9a-f]+)|#(\d+)|(\w+));/gi, (whole, hex, decimal, name) => {
    const code = hex ? Number.parseInt(hex, 16) : Number(decimal);
    if (name) return ENTITIES.get(name.toLowerCase()) ?? whole;
    return code <= 0x10ffff ? String.fromCodePoint(code) : whole;
  });

/** The file of each event, as Windows writes it: with a volume's name in place of the drive letter. */
function parseEventFiles(xml: string): string[] {
  return xml.split(/<\/Event>/i).flatMap((event) => {
    const data = [...event.matchAll(/<Data\s+Name=(["'])(.*?)\1\s*>([^<]*)<\/Data>/gi)];
    const named = data.find(([, , name = '']) => /^File ?Name(Buffer)?$/i.test(name)) ?? data[1];
    const file = decodeXml((named?.[3] ?? '').trim());
    return file ? [file] : [];
  });
}

/** The names of the blocked files below the folder, each once. */
export function parseBlockedFiles(xml: string, installPath: string): string[] {
  const folder = installPath
    .replace(/^[a-z]:/i, '')
    .replaceAll('/', '\\')
    .replace(/\\+$/, '')
    .toLowerCase();
  if (!folder) return [];
  const names = new Map<string, string>();
  for (const file of parseEventFiles(xml)) {
    if (!file.toLowerCase().includes(`${folder}\\`)) continue;
    const name = win32.basename(file);
    if (!names.has(name.toLowerCase())) names.set(name.toLowerCase(), name);
  }
  return [...names.values()];
}

/** The folder's files that Windows has blocked since then. */
export async function findBlockedFiles(
  machine: Pick<Machine, 'platform' | 'run'>,
  installPath: string | null,
  since: number,
): Promise<string[]> {
  if (machine.platform !== 'win32' || !installPath) return [];
  const script = `$query = "${blockedEventQuery(since)}"\n${blockedFilesScript}`;
  const xml = await runPowerShell(script, { timeoutMs: QUERY_LIMIT_MS }, machine.run).catch(() => '');
  return parseBlockedFiles(xml, installPath);
}
