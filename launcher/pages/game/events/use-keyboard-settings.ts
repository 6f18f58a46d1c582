import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
// biome-ignore lint/style/noRestrictedImports: this call has no hook in data/ yet
import { api } from '#launcher/data/api.ts';
import { gameOpts } from '#launcher/data/games.ts';
import { markMappingsStale } from '#launcher/data/mapping-changes.ts';
import { markStale } from '#launcher/data/query.ts';
import { gameKeys } from '#launcher/data/query-keys.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/games/keyboard.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { useKeyboardTestCountdown } from './use-key-countdown.ts';

interface Options {
  game: CatalogGame;
  platform: LivePlatform;
  showActionError: (message: string) => void;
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

/** How a game's keys are pressed, and the keys that it comes with. */
export function useKeyboardSettings({ game, platform, showActionError }: Options) {
  const t = useT();
  const { countdown, countdownRef, start, cancel } = useKeyboardTestCountdown(game.id);
  const { data: library } = useQuery(gameOpts.userGames);
  const [typedGapMs, setKeyboardGapMs] = useState<number | null>(null);
  const [savingKeyboardGap, setSaving] = useState(false);
  const [cloningDefaults, setCloning] = useState(false);
  const [cloneDefaultsMsg, setCloneMessage] = useState<string | null>(null);

  // The streamer's own gap comes first: saving the game's default would overwrite it unseen.
  const savedGapMs = library?.find(({ gameId }) => gameId === game.id)?.keyboardGapMs;
  const keyboardGapMs = typedGapMs ?? savedGapMs ?? game.keyboardGapMs ?? DEFAULT_KEYBOARD_GAP_MS;

  return {
    keyboardTestCountdown: countdown,
    keyboardTestCountdownRef: countdownRef,
    startKeyboardTest: start,
    cancelKeyboardTest: cancel,

    keyboardGapMs,
    setKeyboardGapMs,
    savingKeyboardGap,
    async handleSaveKeyboardGap() {
      setSaving(true);
      const answer = await api.setKeyboardUserGapMs(game.id, Math.max(0, Math.round(keyboardGapMs)));
      setSaving(false);
      if (answer.ok) markStale(gameKeys.userGames);
      else showActionError(answer.message);
    },

    cloningDefaults,
    cloneDefaultsMsg,
    async handleCopyKeyboardDefaults() {
      setCloning(true);
      setCloneMessage(null);
      const answer = await api.cloneKeyboardDefaults(game.id, platform);
      setCloning(false);
      if (!answer.ok) return setCloneMessage(t('Copy failed: {message}', { message: answer.message }));
      markMappingsStale(game.id);
      const { length } = answer.data;
      setCloneMessage(length ? addedMessage(length, platform) : t('No admin defaults found for this game.'));
    },
  };
}
export type KeyboardSettings = ReturnType<typeof useKeyboardSettings>;
