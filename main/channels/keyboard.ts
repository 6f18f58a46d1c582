import type { keyboardRows } from '#shared/channels/keyboard.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { GAME_FAILURES } from '#shared/failures/games.ts';
import { DEFAULT_KEYBOARD_GAP_MS } from '#shared/games/keyboard.ts';
import { fail, ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { KeyboardDispatcher } from '../mods/keyboard/dispatcher.ts';
import type { Catalogue } from '../service/catalogue.ts';
import { mayBeStored } from '../service/may-be-stored.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member } from '../service/with-members.ts';

interface Operations {
  service: Pick<ServiceClient, 'post' | 'patch'>;
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  keyboard: KeyboardDispatcher;
  /** Reloads the streamer's rules in the live session. */
  refreshLiveMappings(): void;
}

export const keyboardChannels = ({
  service,
  catalogue,
  keyboard,
  refreshLiveMappings,
}: Operations): HandlersOf<typeof keyboardRows> => ({
  async KEYBOARD_CLONE_DEFAULTS(gameId, platform) {
    const route = `/api/games/${encodeURIComponent(gameId)}/keyboard-defaults/clone`;
    const answer = await service.post<{ mappings: TriggerMapping[] }>(route, { platform });
    if (mayBeStored(answer)) refreshLiveMappings();
    return member('mappings', answer);
  },

  KEYBOARD_TEST({ gameId, keys, durationMs, delayMs = 0 }) {
    if (!keys.length) return fail('NO_KEYS', GAME_FAILURES.noKeys);
    const reason = keyboard.unavailableReason();
    if (reason) return fail('KEYBOARD_UNAVAILABLE', reason);
    keyboard.enqueue({
      gameId,
      keys: keys.map((key) => key.toLowerCase()),
      durationMs: Math.max(1, Math.round(durationMs)),
      preDelayMs: delayMs,
    });
    return ok({ queued: true });
  },

  KEYBOARD_GET_QUEUE_STATUS: () => ok(keyboard.getStatus()),

  KEYBOARD_CLEAR_QUEUE(gameId) {
    if (gameId) keyboard.clearQueueForGame(gameId);
    else keyboard.clearQueue();
    return ok({ success: true });
  },

  KEYBOARD_SET_ENABLED(gameId, enabled) {
    keyboard.setGameEnabled(gameId, enabled);
    return ok({ success: true });
  },

  async KEYBOARD_SET_USER_GAP_MS(gameId, gapMs) {
    const route = `/api/user-games/${encodeURIComponent(gameId)}/keyboard-settings`;
    const saved = member(
      'keyboardGapMs',
      await service.patch<{ keyboardGapMs: number | null }>(route, { keyboardGapMs: gapMs }),
    );
    if (!saved.ok) return saved;
    const game = gapMs === null ? await catalogue.getCatalogGame(gameId).catch(() => null) : null;
    keyboard.setGap(gameId, gapMs ?? game?.keyboardGapMs ?? DEFAULT_KEYBOARD_GAP_MS);
    return ok({ success: true });
  },
});
