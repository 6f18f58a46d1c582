/*
 * Checks which parts of a text or path are replaced and which stay, with the home folder passed in
 * so that the result doesn't depend on who runs the test.
 */
import { expect, test } from 'vitest';
import { redactLogMessage, redactPath } from './redact.ts';

test.each([
  [
    'Cannot open C:\\Users\\Mira Vos\\AppData\\x.log',
    '/home/mira',
    'Cannot open C:\\Users\\<user>\\AppData\\x.log',
  ],
  ['Started in C:\\Users\\Mira Vos', '/home/Mira Vos', 'Started in C:\\Users\\<user>'],
  ['{"p":"C:\\\\Users\\\\mira\\\\x"}', '/x/m', '{"p":"C:\\\\Users\\\\<user>\\\\x"}'],
  ['MIRA joined, admiral left', '/home/mira', '<user> joined, admiral left'],
  ['from mira.vos+kvr@mail.example.org', '/home/mira', 'from <email>'],
  ['m is a letter', '/home/m', 'm is a letter'],
  ['/home/user/x and user', '/home/user', '/home/<user>/x and user'],
  [`key ${'aB3_'.repeat(8)} eyJhbGci.eyJzdWIi.c2ln`, '/home/mira', 'key <redacted> <redacted>'],
])('%s', (text, home, expected) => {
  expect(redactLogMessage(text, home)).toBe(expected);
});

test('a path keeps its long names', () => {
  // With 37 characters, all of them letters or hyphens, this name would pass for a token in a log
  // message.
  const game = 'A-Very-Long-Game-Name-With-Many-Words';
  expect(redactPath(`/home/mira/${game}`, '/home/mira')).toBe(`/home/<user>/${game}`);
  expect(redactPath(null)).toBeNull();
});
