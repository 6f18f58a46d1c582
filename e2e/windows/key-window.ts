import koffi from 'koffi';

const WS_POPUP_VISIBLE = 0x9000_0000;
const PM_REMOVE = 1;
const WM_KEYDOWN = 0x100;
const WM_KEYUP = 0x101;
const EXTENDED = 1 << 24;

/** A native window with the keyboard focus, as a game has one. */
export function openKeyWindow() {
  const user32 = koffi.load('user32.dll');
  const create = user32.func(
    'uintptr_t CreateWindowExW(uint32, str16, str16, uint32, int, int, int, int, void *, void *, void *, void *)',
  );
  const peek = user32.func('int PeekMessageW(void *, uintptr_t, uint32, uint32, uint32)');
  const window = create(0, 'STATIC', 'Game', WS_POPUP_VISIBLE, 0, 0, 200, 100, null, null, null, null);
  const setForeground = user32.func('int SetForegroundWindow(uintptr_t)');
  const setFocus = user32.func('uintptr_t SetFocus(uintptr_t)');
  function toFront(): void {
    setForeground(window);
    setFocus(window);
  }
  toFront();

  return {
    toFront,
    /** The scan codes that have arrived, such as "down 1d" and "up e04b". */
    keys(): string[] {
      const keys: string[] = [];
      // A MSG record: the kind of message at byte 8, the key's details at byte 24.
      const message = Buffer.alloc(48);
      while (peek(message, window, WM_KEYDOWN, WM_KEYUP, PM_REMOVE)) {
        const details = message.readUInt32LE(24);
        const code = (details & EXTENDED ? 0xe000 : 0) | ((details >> 16) & 0xff);
        keys.push(`${message.readUInt32LE(8) === WM_KEYDOWN ? 'down' : 'up'} ${code.toString(16)}`);
      }
      return keys;
    },
  };
}
