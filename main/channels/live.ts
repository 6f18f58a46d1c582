import type { liveRows } from '#shared/channels/live.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { fail, ok } from '#shared/result.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { SwitchLiveGame } from '../live/go-live/game-switch.ts';
import type { GoLive } from '../live/go-live/go-live.ts';
import type { LiveManager } from '../live/live-manager.ts';

interface Operations {
  manager: LiveManager;
  goLive: GoLive;
  switchLiveGame: SwitchLiveGame;
  /** Read by the live session for every name, so a change applies at once. */
  settings: Pick<LocalSettings, 'getNicknameSettings' | 'setNormalizeNicknames' | 'setStripEmoji'>;
}

export const liveChannels = ({
  manager,
  goLive,
  switchLiveGame,
  settings,
}: Operations): HandlersOf<typeof liveRows> => ({
  LIVE_CONNECT: (input) => goLive.runLiveConnect(input),
  LIVE_DISCONNECT: () => goLive.endLive(),
  LIVE_GET_STATUS() {
    const { gameId, ...status } = manager.status;
    return ok({ ...status, ...(manager.activeGameId && { gameId }) });
  },
  LIVE_SWITCH_GAME: ({ gameId }) => switchLiveGame(gameId),
  LIVE_GET_STATS: () => ok(manager.sessionStats),

  LIVE_GET_NICKNAME_SETTINGS: () => ok(settings.getNicknameSettings()),
  async LIVE_SET_NORMALIZE_NICKNAMES(isOn) {
    await settings.setNormalizeNicknames(isOn);
    return ok({ success: true });
  },
  async LIVE_SET_STRIP_EMOJI(isOn) {
    await settings.setStripEmoji(isOn);
    return ok({ success: true });
  },

  LIVE_INJECT_TEST_EVENT: () => fail('DEV_ONLY', 'Test-event injection is a dev-only harness.'),
});
