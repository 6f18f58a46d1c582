/*
 * Checks the edits to "mods.txt" as exact texts, so that foreign lines, spacing and line ends are
 * covered as well.
 */
import { expect, test } from 'vitest';
import { removeFromModsTxt, setInModsTxt } from './mod-lists.ts';

const on = (text: string) => setInModsTxt(text, new Map([['Binds', '1']]));

test.each([
  ['an empty file', '', '\nBinds : 1\n'],
  [
    'names that hold its own',
    'OtherBinds : 0\nBindsOld : 0\n',
    'OtherBinds : 0\nBindsOld : 0\n\nBinds : 1\n',
  ],
  ['a comment that names it', '; Binds : 0\n', '; Binds : 0\n\nBinds : 1\n'],
  ['an entry that is off', 'A : 1\r\n Binds  :0 \r\nB : 1', 'A : 1\r\n Binds  :1 \r\nB : 1'],
  [
    'built-in entries',
    'A : 1\n\n; Built-in keybinds\nKeys : 1\n',
    'A : 1\n\nBinds : 1\n\n; Built-in keybinds\nKeys : 1\n',
  ],
])('a mod is switched on in %s', (_, text, expected) => {
  expect(on(text)).toBe(expected);
  // Switching on twice must change nothing more, or each install would add another entry.
  expect(on(expected)).toBe(expected);
});

test.each(['OtherBinds : 1\nBindsOld : 1\n', 'A : 1\r\n', 'A : 1\n\n; Built-in keybinds\nKeys : 1\n'])(
  'without the mod the list is as before: %j',
  (text) => {
    // Adding and then removing has to restore the text to the character, including the blank line
    // that came with the entry.
    expect(removeFromModsTxt(on(text), 'Binds')).toBe(text);
  },
);
