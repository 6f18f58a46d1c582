/** Minecraft's Named Binary Tag format, Java Edition: big-endian, with strings in Java's modified UTF-8. */
export const TAG = {
  End: 0,
  Byte: 1,
  Short: 2,
  Int: 3,
  Long: 4,
  Float: 5,
  Double: 6,
  ByteArray: 7,
  String: 8,
  List: 9,
  Compound: 10,
  IntArray: 11,
  LongArray: 12,
} as const;

type Of<Name extends keyof typeof TAG, Value> = {
  readonly type: (typeof TAG)[Name];
  readonly value: Value;
  /** The payload as it was read. It is written back in place of the value: to change a tag, build a new one. */
  readonly raw?: Buffer;
};

export type NbtList = Of<'List', readonly NbtTag[]> & { readonly elementType: number };
/** In file order, with repeated names. */
export type NbtCompound = Of<'Compound', readonly (readonly [name: string, tag: NbtTag])[]>;
export type NbtTag =
  | Of<'Byte' | 'Short' | 'Int' | 'Float' | 'Double', number>
  | Of<'Long', bigint>
  | Of<'ByteArray', Buffer>
  | Of<'String', string>
  | NbtList
  | NbtCompound
  | Of<'IntArray', readonly number[]>
  | Of<'LongArray', readonly bigint[]>;
export type NbtRoot = { name: string; tag: NbtCompound };

const MAX_STRING_BYTES = 0xffff;

/** Each UTF-16 code unit stands alone, so an emoji takes six bytes. */
export function decodeMutf8(bytes: Buffer): string {
  let text = '';
  let at = 0;
  const next = (): number => {
    const byte = bytes[at++];
    if (byte === undefined) throw new Error('Malformed modified UTF-8 string');
    return byte & 0x3f;
  };
  while (at < bytes.length) {
    const lead = bytes.readUInt8(at++);
    if (lead < 0x80) text += String.fromCharCode(lead);
    else if ((lead & 0xe0) === 0xc0) text += String.fromCharCode(((lead & 0x1f) << 6) | next());
    else if ((lead & 0xf0) === 0xe0)
      text += String.fromCharCode(((lead & 0x0f) << 12) | (next() << 6) | next());
    else throw new Error('Malformed modified UTF-8 string');
  }
  return text;
}

export function encodeMutf8(text: string): Buffer {
  const bytes: number[] = [];
  for (let at = 0; at < text.length; at++) {
    const unit = text.charCodeAt(at);
    if (unit > 0 && unit < 0x80) bytes.push(unit);
    else if (unit < 0x800) bytes.push(0xc0 | (unit >> 6), 0x80 | (unit & 0x3f));
    else bytes.push(0xe0 | (unit >> 12), 0x80 | ((unit >> 6) & 0x3f), 0x80 | (unit & 0x3f));
  }
  if (bytes.length > MAX_STRING_BYTES) throw new Error('NBT string too long');
  return Buffer.from(bytes);
}
