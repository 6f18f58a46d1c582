/*
 * Gives a game's key gap, with the shared default only when none is set, so a gap of 0 is kept,
 * together with a holder for a running test countdown.
 */
import { useRef } from 'react';
import type { CatalogGame } from '#shared/catalogue.ts';
import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/keyboard.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';

export interface KeyboardCountdown {
  mappingId: string;
  secondsLeft: number;
}

interface Options {
  game: CatalogGame;
  platform: LivePlatform;
  showActionError: (message: string) => void;
}

/** How a game's keys are pressed. */
export function useKeyboardSettings({ game }: Options) {
  // Writing to the ref draws nothing; keyboardTestCountdown is what it held at the latest render.
  const keyboardTestCountdownRef = useRef<KeyboardCountdown | null>(null);
  return {
    keyboardTestCountdownRef,
    keyboardTestCountdown: keyboardTestCountdownRef.current,
    keyboardGapMs: game.keyboardGapMs ?? DEFAULT_KEYBOARD_GAP_MS,
  };
}
export type KeyboardSettings = ReturnType<typeof useKeyboardSettings>;
