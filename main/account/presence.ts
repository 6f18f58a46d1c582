/*
 * Describes what the streamer is doing from the live session, the settings and the last view that
 * was set. Everything but the version and the locale is read when `describe` is called, so each
 * heartbeat carries the state of its moment.
 */
import type { LiveState } from '#shared/live/session.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { LiveManager } from '../live/live-manager.ts';

const SETTING_UP = ['detail', 'game-info'];
const GETTING_HELP = ['support', 'support-ticket'];

/**
 * The live state goes before the view: with `detail` open, a connected session still gives
 * `live_streaming`. Any state between connected and disconnected counts as connecting.
 */
function deriveActivity(liveState: LiveState, view: string): string {
  if (liveState === 'connected') return 'live_streaming';
  if (liveState !== 'disconnected') return 'connecting_tiktok';
  if (SETTING_UP.includes(view)) return 'configuring_game';
  return GETTING_HELP.includes(view) ? 'viewing_support' : 'app_open';
}

interface Dependencies {
  live: Pick<LiveManager, 'currentState' | 'sessionId' | 'activeGameId'>;
  settings: Pick<LocalSettings, 'getAppLanguage' | 'getTikTokRegion'>;
  version: string;
  /** The system's language tag. */
  locale: string;
}

/** What the streamer is doing, sent with every heartbeat. */
export function createPresence({ live, settings, version, locale }: Dependencies) {
  let view = 'dashboard';
  let viewedGame: string | null = null;

  return {
    // The viewed game is reported only while disconnected. With one game open and another live,
    // the live one is sent.
    setView(kind: string, gameId: string | null): void {
      view = kind;
      viewedGame = gameId;
    },
    describe: () => ({
      activity: deriveActivity(live.currentState, view),
      tiktokState: live.currentState,
      streamingSessionId: live.sessionId,
      activeGameId: live.currentState === 'disconnected' ? viewedGame : live.activeGameId,
      appVersion: version,
      language: settings.getAppLanguage(),
      locale,
      tiktokRegion: settings.getTikTokRegion(),
    }),
  };
}

export type Presence = ReturnType<typeof createPresence>;
