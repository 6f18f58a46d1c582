/*
 * Runs made-up archive listings through the two validation steps and checks the result or the
 * exact complaint. The lists of files come from the release helper, so the accepted layouts are
 * tested with the same names that other tests install. The entries have no real content, as the
 * validation looks only at name, type, attributes and size.
 */
import { expect, test } from 'vitest';
import { LANGUAGES, releaseFiles } from '../testing/release.ts';
import { validateArchiveEntries, validateBlackOps3RuntimePaths } from './archive-entries.ts';
import type { ArchiveEntry } from './read-archive.ts';

const ROOT = 'mods/kelvori';
const MIB = 1024 * 1024;
/**
 * A symbolic link's Unix mode, moved to the upper 16 bits. The shift gives a negative number,
 * which ">>> 0" makes unsigned again.
 */
const UNIX_LINK = (0o120777 << 16) >>> 0;

/**
 * A trailing slash makes an entry a folder, unless "more" says otherwise; it is spread last and so
 * wins.
 */
const entry = (name: string, more: Partial<ArchiveEntry> = {}): ArchiveEntry => ({
  name,
  isFolder: name.endsWith('/'),
  attributes: 0,
  size: 10,
  read: async function* () {},
  ...more,
});
const below = (...names: string[]) => names.map((name) => entry(`${ROOT}/${name}`));
const layoutOf = (entries: ArchiveEntry[]) =>
  validateBlackOps3RuntimePaths(validateArchiveEntries(entries, ROOT), ROOT);

const english = Object.keys(releaseFiles('1'));
const everyLanguage = Object.keys(releaseFiles('1', LANGUAGES));

test('an archive holds the mod in one language or in all', () => {
  // The folder's own entry doesn't count as a file, and the layout comes back sorted.
  expect(layoutOf([entry(`${ROOT}/`), ...below(...english)])).toEqual([...english].sort());
  expect(layoutOf(below(...everyLanguage))).toHaveLength(30);
  // One French file is enough for the layout with all languages to be taken as the intended one.
  // Of its 30 files the archive has the 8 English ones and this one, so 21 are missing.
  expect(() => layoutOf(below(...english, 'zone/fr_core_mod.ff'))).toThrow(
    /\(missing: (mods\/kelvori\/zone\/\w+\.ff(, )?){21}; unexpected: none\)\.$/,
  );
  // The root is compared without regard to case, so these entries pass the first step and fail
  // only at the layout.
  const otherLetters = english.map((name) => entry(`Mods/Kelvori/${name}`));
  expect(() => layoutOf(otherLetters)).toThrow(/unexpected: .*Mods\/Kelvori\/zone\/core_mod\.ff/);
});

// The sizes and counts lie just past their limits: 513 entries, one byte over 256 MiB, and two
// full files plus a single byte.
test.each<[string, ArchiveEntry[]]>([
  ['is empty.', []],
  [
    'contains too many entries (maximum 512).',
    Array.from({ length: 513 }, (_, at) => entry(`${ROOT}/${at}`)),
  ],
  ['contains an entry outside mods/kelvori: "mods/"', [entry('mods/')]],
  ['contains an entry outside mods/kelvori: "mods/kelvori"', [entry(ROOT)]],
  ['contains a duplicate path: "mods/kelvori/ZONE/a"', below('zone/a', 'ZONE/a')],
  ['contains a file/directory path collision: "mods/kelvori/zone/a"', below('zone/a', 'Zone')],
  ['contains a link-like entry', [entry(`${ROOT}/a`, { attributes: UNIX_LINK })]],
  ['contains a link-like entry', [entry(`${ROOT}/a`, { attributes: 0x400 })]],
  ['entry is too large', [entry(`${ROOT}/a`, { size: 256 * MIB + 1 })]],
  [
    'expands beyond the allowed size.',
    ['a', 'b', 'c'].map((name, at) => entry(`${ROOT}/${name}`, { size: at < 2 ? 256 * MIB : 1 })),
  ],
  ['path type does not match its name', [entry(`${ROOT}/a`, { isFolder: true })]],
  ['contains an empty path component', below('a//b')],
  ['contains a dot or traversal component', below('..\\..\\a')],
  ['contains an absolute, drive, or UNC path', [entry('C:/mods/kelvori/a')]],
  ['contains an absolute, drive, or UNC path', [entry('\\\\server\\a')]],
  ['contains a control character in a path: "mods/kelvori/a\\nb"', below('a\nb')],
  ['contains a Windows-unsafe path component', below('a:b')],
  ...['CON', 'nul.txt', 'com9.cfg', 'file.', 'file '].map((name): [string, ArchiveEntry[]] => [
    'contains a reserved Windows path component',
    below(name),
  ]),
])('refused: an archive that %s', (fault, entries) => {
  expect(() => validateArchiveEntries(entries, ROOT)).toThrow(`BO3 mod archive ${fault}`);
});

// A device name counts only when it is the whole part or is followed by a dot, and the numbered
// ones run from 1 to 9.
test('names that only look like devices are fine', () => {
  expect(validateArchiveEntries(below('com0', 'console', 'con1.cfg'), ROOT)).toHaveLength(3);
});
