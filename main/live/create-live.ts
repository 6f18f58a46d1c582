import { INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import { TtsGate } from '../tts/tts-gate.ts';
import { newConnectionState } from './connection.ts';
import { luckyHost } from './feeds/lucky-session.ts';
import type { Live, LiveDependencies, LiveSwitches } from './live.ts';
import { emptyLiveConfig } from './live.ts';
import { newLiveSession } from './session.ts';
import { sendStatus } from './status.ts';

export const INITIAL_SWITCHES: LiveSwitches = { soundboard: true, jumpscares: true, webhooks: false };

/** The state before the first session. */
export function createLive(deps: LiveDependencies): Live {
  const { clock, random, log, push, generateTts } = deps;
  const live: Live = {
    deps,
    config: null,
    sessionId: null,
    connectId: 0,
    status: { state: 'disconnected', message: undefined, endGrace: null },
    connection: newConnectionState(),
    session: newLiveSession(emptyLiveConfig('', 'tiktok'), deps),
    switches: { ...INITIAL_SWITCHES },
    tts: INITIAL_TTS_SETTINGS,
    speech: new TtsGate({
      clock,
      random,
      settings: () => live.tts,
      alwaysRead: (handle) => live.session.triggers.ttsOverrides.get(handle),
      generateTts,
      play: (message) => push('TTS_PLAY', message),
      stop: () => push('TTS_STOP', undefined),
      failingChanged: () => sendStatus(live),
      logEvent: (entry) => push('LIVE_EVENT_LOG', entry),
      log,
    }),
    lucky: {
      engine: deps.createLucky(luckyHost(() => live, deps)),
      refresh: () => {},
      isConfigUnavailable: false,
    },
    modAuth: null,
    modAuthState: 'n/a',
    isTokenMissing: false,
    isServiceAway: false,
  };
  return live;
}
