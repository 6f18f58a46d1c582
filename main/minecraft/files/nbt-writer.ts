/*
 * Serializes a tag tree depth first into a list of small buffers, which the exported function
 * joins once at the end. Compounds and lists recurse through the payload writer. The root and
 * compound children carry a type byte and a name, while list elements are bare payloads.
 */
import type { NbtList, NbtRoot, NbtTag } from './nbt.ts';
import { encodeMutf8, TAG } from './nbt.ts';

function filled(width: number, write: (bytes: Buffer) => unknown): Buffer {
  const bytes = Buffer.alloc(width);
  write(bytes);
  return bytes;
}

const int = (value: number) => filled(4, (bytes) => bytes.writeInt32BE(value));
const long = (value: bigint) => filled(8, (bytes) => bytes.writeBigInt64BE(value));

function writeString(text: string): Buffer[] {
  const encoded = encodeMutf8(text);
  // The prefix counts encoded bytes, not characters: 'é' becomes 00 02 c3 a9.
  return [filled(2, (bytes) => bytes.writeUInt16BE(encoded.length)), encoded];
}

function writeList({ value, elementType }: NbtList): Buffer[] {
  // An empty list has no first element, so its declared element type keeps the header intact.
  const type = value[0]?.type ?? elementType;
  if (value.some((element) => element.type !== type))
    throw new Error('NBT list elements must share one type');
  return [Buffer.of(type), int(value.length), ...value.flatMap(writePayload)];
}

const writeNamed = (name: string, tag: NbtTag): Buffer[] => [
  Buffer.of(tag.type),
  ...writeString(name),
  ...writePayload(tag),
];

function writePayload(tag: NbtTag): Buffer[] {
  // Returning here skips the whole subtree, so new children under a tag that still has raw are not
  // written.
  if (tag.raw) return [tag.raw];
  switch (tag.type) {
    case TAG.Byte:
      // Buffer.of keeps the low eight bits, so -2 becomes fe.
      return [Buffer.of(tag.value)];
    case TAG.Short:
      return [filled(2, (bytes) => bytes.writeInt16BE(tag.value))];
    case TAG.Int:
      return [int(tag.value)];
    case TAG.Long:
      return [long(tag.value)];
    case TAG.Float:
      return [filled(4, (bytes) => bytes.writeFloatBE(tag.value))];
    case TAG.Double:
      return [filled(8, (bytes) => bytes.writeDoubleBE(tag.value))];
    case TAG.ByteArray:
      return [int(tag.value.length), tag.value];
    case TAG.String:
      return writeString(tag.value);
    case TAG.List:
      return writeList(tag);
    case TAG.Compound:
      return [...tag.value.flatMap(([name, child]) => writeNamed(name, child)), Buffer.of(TAG.End)];
    case TAG.IntArray:
      return [int(tag.value.length), ...tag.value.map(int)];
    case TAG.LongArray:
      return [int(tag.value.length), ...tag.value.map(long)];
  }
}

/** Every tag that is still as it was read comes out byte for byte. */
export const writeNbt = ({ name, tag }: NbtRoot): Buffer => Buffer.concat(writeNamed(name, tag));
