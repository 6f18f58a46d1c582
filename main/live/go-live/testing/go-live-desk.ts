import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { ModTransport } from '../../../mods/transport/command-transport.ts';
import type { ServiceClient } from '../../../service/service-client.ts';
import { createSignInGeneration } from '../../../service/sign-in-generation.ts';
import { liveSession } from '../../testing/live-session.ts';
import { createEffectSettings } from '../effect-settings.ts';
import { createGameSwitch } from '../game-switch.ts';
import { createGoLive } from '../go-live.ts';
import { createLiveGames } from '../live-game.ts';
import { createLiveLists } from '../live-lists.ts';
import { createModHandshake } from '../mod-handshake.ts';
import { createSessionStop } from '../streaming-session.ts';

export type Answers = Record<string, ApiResult | ((body: unknown) => ApiResult | Promise<ApiResult>)>;

const NO_CONFIG = { load: async () => null, refreshIfStale() {} };

const NOTHING = {
  success: true,
  userGames: [],
  mappings: [],
  commands: [],
  uploads: [],
  overrides: [],
  overlays: [],
  gifts: [],
  settings: {},
  session: { id: 'session-1' },
};
const GAMES = [
  { id: 'game-a', name: 'A', engine: 'unity' },
  { id: 'game-b', name: 'B', engine: 'godot' },
  { id: 'game-unplayed', name: 'C', engine: null },
  { id: 'game-keys', name: 'D', engine: 'keyboard', keyboardGapMs: 90 },
] as CatalogGame[];

interface Options {
  /** By call, "GET /api/audio"; everything else is an empty success. */
  answers?: Answers;
  connects?: (() => Promise<void>)[];
  initMod?: ModTransport['initMod'];
}

/** Going live and switching games on virtual time, with a service of the test's own. */
export function goLiveDesk({ answers = {}, connects, initMod = async () => ok({}) }: Options = {}) {
  const asked: string[] = [];
  /** The pauses between key presses, as the dispatcher was told them. */
  const gaps: [gameId: string, gapMs: number][] = [];
  const ask = (method: string) => async (path: string, body?: unknown) => {
    const call = `${method} ${path.replace(/\?.*/, '')}`;
    asked.push(call);
    const answer = answers[call];
    return (typeof answer === 'function' ? answer(body) : (answer ?? ok(NOTHING))) as never;
  };
  const service = {
    get: ask('GET'),
    post: ask('POST'),
    put: ask('PUT'),
    patch: ask('PATCH'),
    del: ask('DELETE'),
    session: createSignInGeneration(),
  } as unknown as ServiceClient;

  const { manager, clock, ...live } = liveSession({
    connects,
    sessionEnded: (sessionId) => void stopSession(sessionId),
  });
  const log = () => {};
  const stopSession = createSessionStop({ service, clock, log });
  const settings = createEffectSettings({ service, manager });
  const lists = createLiveLists({
    service,
    manager,
    webhookSettings: settings.webhooks,
    getLiveGiftCatalog: () => service.get('/api/gifts'),
    clock,
    log,
  });
  const sequence = {
    service,
    manager,
    lists,
    games: createLiveGames({
      service,
      catalogue: {
        getCatalog: async () => (answers['GET /api/games'] as ApiResult<never>) ?? ok({ games: GAMES }),
      },
      keyboard: { setGap: (...gap) => void gaps.push(gap) },
      log,
    }),
    handshake: createModHandshake({ initMod, getGamePort: () => undefined, log }),
    pushBannerActiveGame: () => {},
    clock,
    log,
  };
  const { runLiveConnect, endLive } = createGoLive({
    ...sequence,
    settings,
    pages: {
      lucky: NO_CONFIG,
      streamOverlays: NO_CONFIG,
      offline: { holdForLive() {}, liveStarted() {}, endLive() {} },
    },
    stopSession,
    setStreamingSession: () => {},
  });
  return {
    ...live,
    manager,
    clock,
    service,
    lists,
    settings,
    asked,
    gaps,
    goLive: (gameId?: string) => runLiveConnect({ handle: 'mira', platform: 'tiktok', gameId }),
    endLive,
    switchLiveGame: createGameSwitch(sequence),
  };
}
