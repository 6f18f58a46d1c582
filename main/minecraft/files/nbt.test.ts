/*
 * Checks the NBT reader and writer against nbtify as an independent codec, then the reader against
 * hand-written broken bytes, and finally how the server list file is edited. The file tests work
 * in a temporary folder and compare raw bytes, so a re-encoding that keeps only the meaning would
 * fail.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Float32, Int8, Int16, Int32, read, write } from 'nbtify';
import { expect, test } from 'vitest';
import { temporaryFolder } from '#node/testing/temporary-folder.ts';
import type { NbtCompound, NbtTag } from './nbt.ts';
import { TAG } from './nbt.ts';
import { readNbt } from './nbt-reader.ts';
import { writeNbt } from './nbt-writer.ts';
import { ensureServerEntry } from './server-list.ts';

const hex = (text: string) => Buffer.from(text.replaceAll(' ', ''), 'hex');
const theirBytes = async (data: object) => Buffer.from(await write(data, { rootName: '', endian: 'big' }));

test('every tag type is read and written as another codec does it', async () => {
  const theirs = await theirBytes({
    a: new Int8(-2),
    b: new Int16(-300),
    c: new Int32(70_000),
    d: -(2n ** 40n),
    e: new Float32(1.5),
    f: 0.1,
    g: Int8Array.of(1, -1),
    h: 'é€😀\0',
    i: [{}],
    j: Int32Array.of(-5),
    k: BigInt64Array.of(6n),
  });
  // The order must match the fields a to k above, because names are assigned by index below.
  const tags: NbtTag[] = [
    { type: TAG.Byte, value: -2 },
    { type: TAG.Short, value: -300 },
    { type: TAG.Int, value: 70_000 },
    { type: TAG.Long, value: -(2n ** 40n) },
    { type: TAG.Float, value: 1.5 },
    { type: TAG.Double, value: 0.1 },
    { type: TAG.ByteArray, value: Buffer.of(1, 255) },
    { type: TAG.String, value: 'é€😀\0' },
    { type: TAG.List, elementType: TAG.Compound, value: [{ type: TAG.Compound, value: [] }] },
    { type: TAG.IntArray, value: [-5] },
    { type: TAG.LongArray, value: [6n] },
  ];
  const tag: NbtCompound = {
    type: TAG.Compound,
    value: tags.map((child, at) => ['abcdefghijk'.charAt(at), child]),
  };
  // A partial match, so extra properties on the tags that were read, such as raw, do not fail it.
  expect(readNbt(theirs)).toMatchObject({ name: '', tag });
  expect(writeNbt({ name: '', tag })).toEqual(theirs);
});

// Most rows open with 0a0000, a compound with an empty name, and then break one rule. In the
// fifth, the list length ffffffff reads as -1; the eighth promises 7fffffff integers and ends.
test.each([
  ['', 'Unexpected end of NBT data'],
  ['1f8b', 'NBT data is gzip-compressed'],
  ['09', 'NBT root must be a compound, got type 9'],
  ['0a0000 00 00', 'Trailing bytes after the NBT root'],
  ['0a0000 090000 01 ffffffff', 'Negative NBT list length'],
  ['0a0000 090000 00 00000001', 'Invalid NBT list element type 0'],
  ['0a0000 0d', 'Invalid NBT tag type 13'],
  ['0a0000 0b0000 7fffffff', 'Unexpected end of NBT data'],
  ['0a0001 e0', 'Malformed modified UTF-8 string'],
  ['0a0000'.repeat(514), 'NBT nested too deeply'],
])('refuses broken document %#', (bytes, message) => {
  expect(() => readNbt(hex(bytes))).toThrow(message);
});

test("the server list gains one entry, and the streamer's stay byte for byte", async () => {
  const folder = await temporaryFolder();
  const path = join(folder, 'servers.dat');
  const mine = { name: 'Home 😀\0', ip: 'mc.example', hidden: new Int8(1) };
  const before = await theirBytes({ servers: [mine] });
  await writeFile(path, before);
  const ours = { name: 'KVR · 🏝', ip: 'localhost:25565' };

  expect(await ensureServerEntry(folder, ours)).toEqual({ added: true });
  // The same address apart from a space and letter case counts as already listed.
  expect(await ensureServerEntry(folder, { name: 'Other', ip: ' LOCALHOST:25565' })).toEqual({
    added: false,
  });
  await ensureServerEntry(folder, { name: 'Later', ip: 'later' });
  const after = await readFile(path);
  expect((await read(after)).data).toEqual({ servers: [mine, ours, { name: 'Later', ip: 'later' }] });
  // Skips the name (7 bytes), the element type (1) and the count (4), 12 in all, and drops the
  // root's end byte. The count must stay out because it grows.
  expect(after.includes(before.subarray(before.indexOf('servers') + 12, -1))).toBe(true);
  // Still the first content after two additions, so a later write must not replace the backup.
  expect(await readFile(`${path}.kvr-backup`)).toEqual(before);
});

// The first begins like gzip; the second is a complete compound whose child has type 3, an Int,
// instead of a list.
test.each(['1f8b08', '0a0000 03 0007 73657276657273 00000001 00'])(
  'leaves the foreign list %s alone',
  async (bytes) => {
    const folder = await temporaryFolder();
    await writeFile(join(folder, 'servers.dat'), hex(bytes));
    await expect(ensureServerEntry(folder, { name: '', ip: 'a' })).rejects.toMatchObject({
      code: 'SERVERS_DAT_UNREADABLE',
    });
    expect(await readFile(join(folder, 'servers.dat'))).toEqual(hex(bytes));
  },
);
