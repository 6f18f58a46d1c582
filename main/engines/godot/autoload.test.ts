/*
 * Checks the edits to the autoload section as pure text functions, in two tables of input and
 * exact result. The first table adds the line and the second removes it by name. Exact comparison
 * also pins line breaks and blank lines.
 */
import { expect, test } from 'vitest';
import { addAutoloadLine, hasAutoloadLine, removeAutoloadLine } from './autoload.ts';

const LINE = 'Bridge="*kelvori/bridge.gd"';
const section = `[autoload]\n${LINE}\n`;

test.each([
  ['a new file', '', section],
  ['a file with other settings', '[display]\nwidth=800\n\n\n', `[display]\nwidth=800\n\n${section}`],
  ['a section in other letters', '[a]\r\n [AutoLoad] \r\nX=1', `[a]\r\n [AutoLoad] \r\n${LINE}\r\nX=1`],
  ['another value', '[autoload]\nBridge="*old.gd"\n[b]\n', `[autoload]\n${LINE}\n[b]\n`],
  ['the same name elsewhere', '[a]\nBridge=1\n', `[a]\nBridge=1\n\n${section}`],
])('registered in %s', (_, text, expected) => {
  expect(hasAutoloadLine(text, LINE)).toBe(false);
  const added = addAutoloadLine(text, LINE);
  expect(added).toBe(expected);
  expect(hasAutoloadLine(added, LINE)).toBe(true);
  // An update registers the line again, so a second call must not add a duplicate.
  expect(addAutoloadLine(added, LINE)).toBe(added);
});

// One \r\n anywhere turns the whole result to \r\n, as the second row shows.
test.each([
  ['a file of its own', section, '\n'],
  ['between two sections', `[a]\nx=1\n\n${section}\n[b]\r\n`, '[a]\r\nx=1\r\n\r\n[b]\r\n'],
  ['beside another script', `[autoload]\n; mine\n${LINE}\nX=1`, '[autoload]\n; mine\nX=1'],
  ['a comment alone', `[autoload]\n; mine\n${LINE}\n`, '[autoload]\n; mine\n'],
  ['another section', `[a]\n${LINE}\n`, `[a]\n${LINE}\n`],
])('removed from %s', (_, text, expected) => {
  expect(removeAutoloadLine(text, 'Bridge')).toBe(expected);
});
