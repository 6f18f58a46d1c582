/*
 * Brings together what the page of a keyboard game needs: the countdown before a test, the gap
 * between keys, and copying the default keys. The gap is edited locally and goes to the service on
 * save; the copy's message is worked out from its mutation's state at each render. The test hook
 * uses the countdown's ref, start and cancel from here.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { gameOpts } from '#launcher/data/games.ts';
import { useCloneKeyboardDefaults, useSetKeyboardGap } from '#launcher/data/keyboard.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/games/keyboard.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { useKeyboardTestCountdown } from './use-key-countdown.ts';

interface Options {
  game: CatalogGame;
  platform: LivePlatform;
  /** Suggested keys that the streamer has already aren't copied again. */
  hasEvents: boolean;
}

/** "subscribe" and "follower" name the triggers that the new rows have. */
const addedMessage = (count: number, platform: LivePlatform): string =>
  platform === 'youtube'
    ? tCount(
        count,
        'Added {count} mapping (trigger: subscribe — change per row).',
        'Added {count} mappings (trigger: subscribe — change per row).',
      )
    : tCount(
        count,
        'Added {count} mapping (trigger: follower — change per row).',
        'Added {count} mappings (trigger: follower — change per row).',
      );

/** A keyboard game's key timing, default keys and test countdown. */
export function useKeyboardSettings({ game, platform, hasEvents }: Options) {
  const t = useT();
  const { countdown, countdownRef, start, cancel } = useKeyboardTestCountdown(game.id);
  const { data: library } = useQuery(gameOpts.userGames);
  // Null until the streamer types, so that a saved gap which loads later still shows.
  const [typedGapMs, setKeyboardGapMs] = useState<number | null>(null);
  const saveGap = useSetKeyboardGap(game.id);
  const clone = useCloneKeyboardDefaults(game.id);

  // The streamer's saved gap wins: saving the game's default would silently overwrite it.
  const savedGapMs = library?.find(({ gameId }) => gameId === game.id)?.keyboardGapMs;
  // Zero is a valid gap and isn't skipped. With nothing typed, 80 saved and 50 from the game, this
  // is 80.
  const keyboardGapMs = typedGapMs ?? savedGapMs ?? game.keyboardGapMs ?? DEFAULT_KEYBOARD_GAP_MS;

  // An error goes first, and before any copy there is no message. When nothing was copied, a
  // streamer with events reads "Added 0 mappings", and one without reads that there are no
  // defaults.
  function cloneMessage(): string | null {
    if (clone.error) return t('Copy failed: {message}', { message: clone.error.message });
    if (!clone.data) return null;
    const { length } = clone.data;
    return length || hasEvents ? addedMessage(length, platform) : t('No admin defaults found for this game.');
  }

  return {
    keyboardTestCountdown: countdown,
    keyboardTestCountdownRef: countdownRef,
    startKeyboardTest: start,
    cancelKeyboardTest: cancel,

    keyboardGapMs,
    setKeyboardGapMs,
    savingKeyboardGap: saveGap.isPending,
    // Sends whole milliseconds, never below zero: 49.6 becomes 50, and -5 becomes 0.
    handleSaveKeyboardGap: () => saveGap.mutate(Math.max(0, Math.round(keyboardGapMs))),

    cloningDefaults: clone.isPending,
    cloneDefaultsMsg: cloneMessage(),
    handleCopyKeyboardDefaults: () => clone.mutate(platform),
  };
}
export type KeyboardSettings = ReturnType<typeof useKeyboardSettings>;
