/**
 * Plain data as text, between a page and the main process. JSON has neither bytes nor `undefined` in a list: both
 * become texts with a mark, and a text that begins like a mark gets one more.
 */
const BYTES = '\0b';
const ABSENT = '\0u';
const TEXT = '\0t';

export function pack(value: unknown, toBase64: (bytes: Uint8Array) => string): string {
  return JSON.stringify(value, function (this: Record<string, unknown>, key, entry: unknown) {
    // Node's buffers have turned themselves into a list of numbers by now.
    const original = this[key];
    if (original instanceof Uint8Array) return BYTES + toBase64(original);
    if (typeof entry === 'string' && entry.startsWith('\0')) return TEXT + entry;
    return entry === undefined && Array.isArray(this) ? ABSENT : entry;
  });
}

export function unpack(text: string, fromBase64: (text: string) => Uint8Array): unknown {
  if (!text.includes('\\u0000')) return JSON.parse(text);
  return JSON.parse(text, (_key, entry: unknown) => {
    if (typeof entry !== 'string' || !entry.startsWith('\0')) return entry;
    if (entry.startsWith(BYTES)) return fromBase64(entry.slice(BYTES.length));
    return entry.startsWith(TEXT) ? entry.slice(TEXT.length) : undefined;
  });
}
