/*
 * Parses uncompressed NBT bytes into a tree of tags with one cursor that moves forward through the
 * buffer. `take` checks the end and advances the cursor, and all other reads are built on it. Each
 * tag also keeps `raw`, a view of its payload's exact bytes, so the buffer must not be changed
 * while the tree is in use.
 */
import type { NbtCompound, NbtList, NbtRoot, NbtTag } from './nbt.ts';
import { decodeMutf8, TAG } from './nbt.ts';

/**
 * Lists and compounds recurse, so without a limit deeply nested data would exhaust the call stack.
 */
const MAX_DEPTH = 512;

class Reader {
  offset = 0;

  constructor(private readonly bytes: Buffer) {}

  private take(count: number): Buffer {
    // Counts can come from length fields in the data, and a negative one would move the cursor
    // back.
    if (count < 0 || this.offset + count > this.bytes.length) throw new Error('Unexpected end of NBT data');
    this.offset += count;
    return this.bytes.subarray(this.offset - count, this.offset);
  }

  u8 = (): number => this.take(1).readUInt8();
  private i32 = (): number => this.take(4).readInt32BE();
  /**
   * The inner `take` runs first and reads the length, which counts bytes, not characters.
   */
  string = (): string => decodeMutf8(this.take(this.take(2).readUInt16BE()));

  private array<T>(width: number, read: (bytes: Buffer, at: number) => T): T[] {
    const length = this.i32();
    // Taken before the array is made, so an absurd length fails here instead of allocating. Three
    // longs take 24 bytes, read at 0, 8 and 16.
    const bytes = this.take(length * width);
    return Array.from({ length }, (_, index) => read(bytes, index * width));
  }

  private list(depth: number): NbtList {
    const [elementType, length] = [this.u8(), this.i32()];
    if (length < 0) throw new Error('Negative NBT list length');
    // An empty list may name any element type, End included, since no element has to be read.
    if (length > 0 && (elementType === TAG.End || elementType > TAG.LongArray)) {
      throw new Error(`Invalid NBT list element type ${elementType}`);
    }
    const value: NbtTag[] = [];
    while (value.length < length) value.push(this.payload(elementType, depth + 1));
    return { type: TAG.List, elementType, value };
  }

  compound(depth: number): NbtCompound {
    const start = this.offset;
    const value: [string, NbtTag][] = [];
    for (let type = this.u8(); type !== TAG.End; type = this.u8()) {
      if (type > TAG.LongArray) throw new Error(`Invalid NBT tag type ${type}`);
      // Pairs keep the order of the data and repeated names, which a plain object would not. The
      // name has to be read before the payload.
      value.push([this.string(), this.payload(type, depth + 1)]);
    }
    // Covers the entries and the closing End byte, but not the compound's own type and name.
    return { type: TAG.Compound, value, raw: this.bytes.subarray(start, this.offset) };
  }

  private payload(type: number, depth: number): NbtTag {
    if (depth > MAX_DEPTH) throw new Error('NBT nested too deeply');
    const start = this.offset;
    // The spread is evaluated first and moves the cursor, so the view ends exactly where the
    // payload does.
    return { ...this.payloadInner(type, depth), raw: this.bytes.subarray(start, this.offset) };
  }

  private payloadInner(type: number, depth: number): NbtTag {
    switch (type) {
      case TAG.Byte:
        return { type, value: this.take(1).readInt8() };
      case TAG.Short:
        return { type, value: this.take(2).readInt16BE() };
      case TAG.Int:
        return { type, value: this.i32() };
      case TAG.Long:
        return { type, value: this.take(8).readBigInt64BE() };
      case TAG.Float:
        return { type, value: this.take(4).readFloatBE() };
      case TAG.Double:
        return { type, value: this.take(8).readDoubleBE() };
      case TAG.ByteArray:
        // Copied, so unlike `raw` this value doesn't share memory with the input.
        return { type, value: Buffer.from(this.take(this.i32())) };
      case TAG.String:
        return { type, value: this.string() };
      case TAG.List:
        return this.list(depth);
      case TAG.Compound:
        return this.compound(depth);
      case TAG.IntArray:
        return { type, value: this.array(4, (bytes, at) => bytes.readInt32BE(at)) };
      case TAG.LongArray:
        return { type, value: this.array(8, (bytes, at) => bytes.readBigInt64BE(at)) };
      default:
        throw new Error(`Invalid NBT tag type ${type}`);
    }
  }
}

/** Reads a whole, uncompressed document. Its tags keep views of these bytes. */
export function readNbt(bytes: Buffer): NbtRoot {
  if (bytes[0] === 0x1f && bytes[1] === 0x8b) throw new Error('NBT data is gzip-compressed');
  const reader = new Reader(bytes);
  const type = reader.u8();
  if (type !== TAG.Compound) throw new Error(`NBT root must be a compound, got type ${type}`);
  // The order of the properties matters: the root's name comes before its content.
  const root = { name: reader.string(), tag: reader.compound(0) };
  if (reader.offset !== bytes.length) throw new Error('Trailing bytes after the NBT root');
  return root;
}
