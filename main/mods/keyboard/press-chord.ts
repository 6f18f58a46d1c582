import type { Clock } from '#shared/clock.ts';
import { sleep, wait } from '#shared/clock.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { fillParams } from '#shared/text-key.ts';

/** Both return how many of the keys the system accepted. */
export interface NativeKeyboard {
  keyDown(keys: readonly string[]): number;
  keyUp(keys: readonly string[]): number;
  /** Whether the keys would go to a window of this process. */
  isOwnWindowInFront?(): boolean;
}

const RELEASE_RETRY_MS = 100;

/** The abort reason of a cancelled press. */
export class KeyboardCancelled extends Error {
  override readonly name = 'KeyboardCancelled';
  constructor() {
    super('Keyboard input cancelled');
  }
}

/** Holds the keys down together. They are always released before this ends. */
export async function pressChord(
  clock: Clock,
  keyboard: NativeKeyboard,
  keys: readonly string[],
  durationMs: number,
  signal: AbortSignal,
): Promise<void> {
  /** A key that Windows doesn't release stays down in the game, so it is released a second time. */
  const release = async (): Promise<number> => {
    const released = keyboard.keyUp(keys);
    if (released === keys.length) return released;
    await wait(clock, RELEASE_RETRY_MS);
    return keyboard.keyUp(keys);
  };

  const pressed = keyboard.keyDown(keys);
  if (pressed !== keys.length) {
    if (pressed > 0) keyboard.keyUp(keys);
    throw new Error(fillParams(GAME_FAILURES.keysNotPressed, { done: pressed, count: keys.length }));
  }
  const cancelled = await sleep(clock, durationMs, signal).catch((error: KeyboardCancelled) => error);
  const released = await release();
  if (released !== keys.length) {
    throw new Error(fillParams(GAME_FAILURES.keysNotReleased, { done: released, count: keys.length }));
  }
  if (cancelled) throw cancelled;
}
