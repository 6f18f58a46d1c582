import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join, sep } from 'node:path';
import { GAME_SEEDS } from '#local-service/seed/games/index.ts';
import { TIKTOK_GIFTS } from '#local-service/seed/tiktok-gifts.ts';
import type { TextUse } from './scan.ts';
import { scanSource } from './scan.ts';

export const KINDS = ['interface', 'content', 'gifts'] as const;
export type Kind = (typeof KINDS)[number];

export interface Key {
  kind: Kind;
  text: string;
  /** Made from kind and text, so that it outlasts every change around it. */
  id: string;
  /** The first batch that uses it. */
  batch: string;
  places: string[];
  plural?: TextUse['plural'];
  /** It is also shown by itself, not only as one of a plural pair. */
  standsAlone: boolean;
}

/** In the order of translating; every further page is a batch of its own, under its folder's name. */
const FIRST_BATCHES: [name: string, folders: RegExp][] = [
  ['kit', /^(shared|launcher\/(kit|data))\//],
  ['sign-in', /^launcher\/system\/(sign-in|start)\//],
  ['shell', /^launcher\/(system|jumpscare)\//],
  ['home', /^launcher\/(pages\/home|features\/(activity|live|identity))\//],
  ['game', /^launcher\/(pages\/game|features\/(pickers|rules))\//],
  ['settings', /^launcher\/pages\/settings\//],
  ['dialogs', /^main\//],
];
const SOURCE_FOLDERS = ['launcher', 'main', 'scenes', 'shared'];
const ID_LENGTH = 6;
/** The platform spells this gift in two ways. */
const GIFT_TWINS = ['Love you'];

function batchOf(file: string): { batch: string; rank: number } {
  const rank = FIRST_BATCHES.findIndex(([, folders]) => folders.test(file));
  const batch = FIRST_BATCHES[rank]?.[0] ?? /^launcher\/\w+\/([\w-]+)\//.exec(file)?.[1] ?? 'scenes';
  return { batch, rank: rank < 0 ? FIRST_BATCHES.length : rank };
}

const sourceFiles = (root: string) =>
  SOURCE_FOLDERS.flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).map((path) =>
      [folder, ...path.split(sep)].join('/'),
    ),
  )
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.|\/testing\//.test(file))
    .sort()
    .map((file) => ({ file, ...batchOf(file) }))
    .sort((a, b) => a.rank - b.rank || a.batch.localeCompare(b.batch, 'en'));

type Add = (kind: Kind, batch: string, place: string, text: string | undefined, use?: TextUse) => void;

function addContent(root: string, add: Add): void {
  const common: string[] = JSON.parse(readFileSync(join(root, 'catalogs/common-content.json'), 'utf8'));
  for (const text of common) add('content', 'common-content', 'catalogs/common-content.json', text);
  for (const { slug, description, commands } of GAME_SEEDS) {
    const note = (role: string, text: string | undefined) => add('content', slug, `${slug}: ${role}`, text);
    note('game', description);
    for (const command of commands) {
      note('category', command.category);
      note('command', command.name);
      note('description', command.description);
      for (const field of command.fields ?? []) {
        note('parameter', field.label ?? field.name);
        note('unit', field.ui?.suffix);
        for (const option of field.options ?? []) note('option', option.label);
      }
    }
  }
}

/** Every text that needs a translation, in the order of its batches, and within them of the source. */
export function collectKeys(root: string) {
  const keys = new Map<string, Key>();
  const ids = new Set<string>();
  const add: Add = (kind, batch, place, text, use) => {
    if (!text) return;
    const name = `${kind} ${text}`;
    let key = keys.get(name);
    if (!key) {
      const digest = BigInt(`0x${createHash('sha256').update(name).digest('hex')}`).toString(36);
      const short = digest.slice(-ID_LENGTH);
      key = { kind, text, id: ids.has(short) ? digest : short, batch, places: [], standsAlone: false };
      ids.add(key.id);
      keys.set(name, key);
    }
    if (!key.places.includes(place)) key.places.push(place);
    if (use?.plural) key.plural ??= use.plural;
    else key.standsAlone = true;
  };

  const indirect: string[] = [];
  const problems: string[] = [];
  for (const { file, batch } of sourceFiles(root)) {
    const scan = scanSource(file, readFileSync(join(root, file), 'utf8'));
    for (const use of scan.uses) add('interface', batch, `${file}:${use.line}`, use.text, use);
    indirect.push(...scan.indirect.map(({ line, code }) => `${file}:${line} ${code}`));
    problems.push(...scan.problems.map(({ line, what }) => `${file}:${line} ${what}`));
  }
  addContent(root, add);
  const gifts = Object.values(TIKTOK_GIFTS).flatMap((names) => names.split(','));
  for (const name of [...gifts, ...GIFT_TWINS]) add('gifts', 'gifts', 'gift', name.trim());
  return { keys: [...keys.values()], indirect, problems };
}
