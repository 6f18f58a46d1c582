/** The physical position of a key. Many games read positions and ignore what is printed on the keys. */
export interface ScanCode {
  code: number;
  /** The keys that came with the larger keyboards: arrows, right-hand Ctrl … */
  extended: boolean;
}

const plain = (code: number): ScanCode => ({ code, extended: false });
const extended = (code: number): ScanCode => ({ code, extended: true });
const functionKeys = (first: number, count: number, code: number): [string, ScanCode][] =>
  Array.from({ length: count }, (_, index) => [`f${first + index}`, plain(code + index)]);

const NAMED_KEYS: ReadonlyMap<string, ScanCode> = new Map([
  ['escape', plain(0x01)],
  ['backspace', plain(0x0e)],
  ['tab', plain(0x0f)],
  ['enter', plain(0x1c)],
  ['ctrl', plain(0x1d)],
  ['shift', plain(0x2a)],
  ['alt', plain(0x38)],
  ['altgraph', extended(0x38)],
  ['space', plain(0x39)],
  ['capslock', plain(0x3a)],
  ...functionKeys(1, 10, 0x3b),
  ...functionKeys(11, 2, 0x57),
  ...functionKeys(13, 11, 0x64),
  ['f24', plain(0x76)],
  ['scrolllock', plain(0x46)],
  ['numlock', extended(0x45)],
  ['printscreen', extended(0x37)],
  ['home', extended(0x47)],
  ['up', extended(0x48)],
  ['pageup', extended(0x49)],
  ['left', extended(0x4b)],
  ['right', extended(0x4d)],
  ['end', extended(0x4f)],
  ['down', extended(0x50)],
  ['pagedown', extended(0x51)],
  ['insert', extended(0x52)],
  ['delete', extended(0x53)],
  ['meta', extended(0x5b)],
  ['contextmenu', extended(0x5d)],
]);

/** The rows of the US keyboard, plain and with Shift, each with the code of its first key. */
const ROWS: readonly [string, number][] = [
  ['1234567890-=', 0x02],
  ['!@#$%^&*()_+', 0x02],
  ['qwertyuiop[]', 0x10],
  ["asdfghjkl;'`", 0x1e],
  ['\\zxcvbnm,./', 0x2b],
  ['{}', 0x1a],
  [':"~', 0x27],
  ['|', 0x2b],
  ['<>?', 0x33],
];

function onUsKeyboard(character: string): ScanCode | null {
  for (const [keys, first] of ROWS) {
    const index = keys.indexOf(character);
    if (index >= 0) return plain(first + index);
  }
  return null;
}

/** Where a character is on the keyboard that is in use; null when it isn't there. */
export type FindOnLayout = (character: string) => ScanCode | null;

/** Null for a name that no key has. */
export function scanCodeOf(key: string, findOnLayout: FindOnLayout): ScanCode | null {
  const named = NAMED_KEYS.get(key);
  if (named) return named;
  return [...key].length === 1 ? (findOnLayout(key) ?? onUsKeyboard(key)) : null;
}
