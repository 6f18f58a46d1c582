/*
 * Pins how server.properties is read and edited: Java's rules for lines, escapes and encodings,
 * and edits that leave other lines alone. Some tests work on plain strings, others go through a
 * real file so that decoding is covered too.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import { readLevelName } from './levels.ts';
import {
  applyPackProperties,
  escapePropertyValue,
  getServerProperty,
  setServerProperty,
} from './properties.ts';
import { setServerProperties } from './properties-file.ts';

// In the seventh row the later key wins and the continued line loses its indent, so sec and ond
// join. In the last, a backslash does not continue a comment.
test.each([
  ['', 'world'],
  ['level-name=\n#level-name=old', 'world'],
  ["level-name=Dragon's Den\r\n", "Dragon's Den"],
  ['level-name=H\\u00f6hle', 'Höhle'],
  ['level-name=Höhle', 'Höhle'],
  [Buffer.from('level-name=Höhle', 'latin1'), 'Höhle'],
  ['level-name=first\n  level-name : sec\\\n   ond', 'second'],
  ['# ends in \\\nlevel-name arena', 'arena'],
])('reads the level of %j as Java does', async (content, level) => {
  const folder = await temporaryFolder();
  await writeFile(join(folder, 'server.properties'), content);
  expect(await readLevelName(folder)).toBe(level);
});

test('a value comes back as it was given, and cannot add a key', () => {
  // As a replacement string, $& would be expanded; a raw line feed would start a second key.
  const value = ' KVR · 😀 \\ $& \nop-permission-level=4';
  const text = setServerProperty('motd = old\npvp=true', 'motd', escapePropertyValue(value));
  expect(text).toMatch(/^motd=[ -~]+\npvp=true\n$/);
  expect(getServerProperty(text, 'motd')).toBe(value);
});

test("setting a key keeps the streamer's other lines byte for byte", async () => {
  const folder = await temporaryFolder();
  // The two encodings together are not valid UTF-8, so decoding the file as that would lose bytes.
  const theirs = Buffer.concat([
    Buffer.from('#mine\nlevel-name=Höhle\n', 'latin1'),
    Buffer.from('motd=…😀\n'),
  ]);
  await writeFile(join(folder, 'server.properties'), theirs);
  await setServerProperties(folder, { 'max-players': 12 });
  expect(await readFile(join(folder, 'server.properties'))).toEqual(
    Buffer.concat([theirs, Buffer.from('max-players=12\n')]),
  );
});

test("a pack overrides the streamer's value only with one that it has changed itself", () => {
  // The pack repeats pvp, so the file's false stays; hardcore is repeated too, but the text lacks
  // it, so it is added.
  const previous = { pvp: 'true', difficulty: 'easy', hardcore: 'false' };
  const text = applyPackProperties(
    'pvp=false\ndifficulty=peaceful\n',
    { ...previous, difficulty: 'hard' },
    previous,
  );
  expect(text).toBe('pvp=false\ndifficulty=hard\nhardcore=false\n');
});
