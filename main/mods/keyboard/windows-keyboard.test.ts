import koffi from 'koffi';
import { expect, test } from 'vitest';
import { scanCodeOf } from './scan-codes.ts';
import { defineInput, keyInput } from './windows-keyboard.ts';

test.runIf(process.platform === 'linux')('Windows finds each field of a key press in its place', () => {
  const input = defineInput(koffi);
  const size = koffi.sizeof(input);
  expect(size).toBe(40);
  const copy = koffi.load('libc.so.6').func('memcpy', 'void *', ['void *', koffi.pointer(input), 'size_t']);
  const bytes = Buffer.alloc(2 * size);
  const events = [
    keyInput({ code: 0x1e, extended: false }, false),
    keyInput({ code: 0x4b, extended: true }, true),
  ];
  copy(bytes, events, bytes.length);
  const field = (event: number) => [
    bytes.readUInt32LE(event * size),
    bytes.readUInt16LE(event * size + 10),
    bytes.readUInt32LE(event * size + 12),
  ];
  expect([field(0), field(1)]).toEqual([
    [1, 0x1e, 0x8],
    [1, 0x4b, 0x8 | 0x1 | 0x2],
  ]);
});

test.each([
  ['a', 0x1e],
  ['`', 0x29],
  ['/', 0x35],
  ['?', 0x35],
  ['=', 0x0d],
  ['f12', 0x58],
  ['f13', 0x64],
  ['left', 0x4b],
  ['ж', undefined],
  ['nonsense', undefined],
])('%s has its place on the keyboard', (key, code) => {
  expect(scanCodeOf(key, () => null)?.code).toBe(code);
});

test('the layout in use decides where a letter is', () => {
  expect(scanCodeOf('a', () => ({ code: 0x10, extended: false }))?.code).toBe(0x10);
});
