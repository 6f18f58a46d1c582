/*
 * Sets up a live manager for tests, with a virtual clock, fake connectors and dependencies that
 * record their calls or do nothing. A test calls `liveSession` with its overrides, awaits
 * `connect`, plays viewer events through `send` or `sendGift`, and then reads `sent`, `posts`,
 * `pushes` or `lines`. The connect has to come first, because without a connector the events go
 * nowhere. Clock and records belong to one call, so two sessions don't mix. The small builders
 * make rules and commands for the same game that the session runs.
 */
import type { GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { LiveUser, LiveViewerEvents } from '#shared/live/events.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { LiveEventLogEntry } from '#shared/live/session.ts';
import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createLuckyOrchestrator } from '../../lucky/orchestrator.ts';
import type { ModCommand } from '../../mods/transport/command-transport.ts';
import type { ModResult } from '../../mods/transport/mod-bridge.ts';
import type { LiveConnector } from '../connectors/connector.ts';
import { ConnectorEmitter } from '../connectors/connector.ts';
import type { LiveConfig, LiveDependencies } from '../live.ts';
import { emptyLiveConfig } from '../live.ts';
import { LiveManager } from '../live-manager.ts';
import { idleEngines } from './idle-engines.ts';

export const GAME = 'game-test';
export const ANN: LiveUser = {
  id: '1',
  handle: 'ann',
  displayName: 'Ann',
  avatar: 'https://pics.example/ann',
};

/**
 * The id follows the command: `commandId: 'jump'` gives `rule-jump`. Rules without a command all
 * become `rule-x`, so give them an `id` where they must be told apart.
 */
export const rule = (fields: Partial<TriggerMapping>): TriggerMapping => ({
  id: `rule-${fields.commandId ?? 'x'}`,
  gameId: GAME,
  enabled: true,
  trigger: 'gift',
  giftId: null,
  ...fields,
});
/**
 * The code equals the id unless `fields` sets another.
 */
export const command = (id: string, fields: Partial<GameCommand> = {}): GameCommand => ({
  id,
  code: id,
  gameId: GAME,
  enabled: true,
  ...fields,
});
export const gift = (id: string, fields: Partial<Gift> = {}): Gift => ({
  id,
  name: id,
  coinValue: 1,
  isActive: true,
  availability: 'available',
  platform: 'tiktok',
  streakable: true,
  ...fields,
});

/** A fake connector; the test emits its events. */
export class TestConnector extends ConnectorEmitter implements LiveConnector {
  readonly platform = 'tiktok';
  readonly capabilities = LIVE_CAPABILITIES.tiktok;
  connected = false;
  /**
   * The outcome is a function, so nothing happens, and no promise can reject, before `connect` is
   * called.
   */
  constructor(private readonly outcome: () => Promise<void>) {
    super();
  }
  async connect(): Promise<void> {
    // A rejected outcome leaves here as the connect's own error, and `connected` stays false.
    await this.outcome();
    this.connected = true;
  }
  /**
   * Changes only the flag and emits no event; a test that wants one emits it itself.
   */
  disconnect(): void {
    this.connected = false;
  }
  classifyError = (error: unknown): string => (error instanceof Error ? error.message : String(error));
}

/**
 * The members below steer the fakes; everything else replaces a dependency of the same name.
 */
interface Options extends Partial<LiveDependencies> {
  config?: Partial<LiveConfig>;
  /** The outcome of each connect; the last one repeats. */
  connects?: (() => Promise<void>)[];
  /**
   * Without it each command succeeds. It may also return a failure or a promise that settles
   * later.
   */
  answer?: (order: ModCommand) => ModResult | Promise<ModResult>;
}

/** A live session on virtual time; what it sends and pushes is kept with the time. */
export function liveSession({ config, connects = [async () => {}], answer, ...deps }: Options = {}) {
  const clock = virtualClock(0);
  const sent: { at: number; code: string; order: ModCommand }[] = [];
  const pushed: { channel: string; payload: unknown }[] = [];
  const posts: { at: number; path: string; body: unknown }[] = [];
  const connectors: TestConnector[] = [];
  const quiet = () => {};
  // `deps` is spread last, so what a test passes wins. A `service`, `push` or `sendModCommand` of
  // its own then no longer fills the records here.
  const manager = new LiveManager({
    clock,
    // Constant, so that a choice by chance comes out the same in each run.
    random: () => 0,
    log: quiet,
    push: (channel, payload) => pushed.push({ channel, payload }),
    async createConnector() {
      // The number of connectors made so far picks the outcome: with two outcomes, the third
      // connector gets the second one again. An empty list leads to a connect that succeeds.
      const outcome = connects[connectors.length] ?? connects.at(-1);
      const connector = new TestConnector(outcome ?? (async () => {}));
      connectors.push(connector);
      return connector;
    },
    isEnabled: () => false,
    telemetry: {},
    async sendModCommand(order) {
      // Recorded before the answer is asked for, so commands that fail are in the list too.
      sent.push({ at: clock.now(), code: order.command, order });
      return answer ? answer(order) : ok({ success: true });
    },
    // No mod stands behind the session: there is no port, and setting one up fails. A test that
    // needs either passes its own.
    getGamePort: () => undefined,
    mintAndInitMod: async () => ({ ok: false, code: 'MOD_UNREACHABLE', message: 'no mod' }),
    foldNickname: (text) => text,
    reportGift: () => {},
    reportGiftEvent: () => {},
    service: {
      // Each path gets an empty success. The cast hides that from the caller's type, so members it
      // expects are undefined.
      async post<T>(path: string, body: unknown) {
        posts.push({ at: clock.now(), path, body });
        return ok({}) as ApiResult<T>;
      },
    },
    // Speech fails by default, as a returned error and not as an exception.
    generateTts: async () => ({ ok: false, error: 'no speech' }),
    fetch: async () => new Response(),
    ...idleEngines,
    createLucky: createLuckyOrchestrator,
    scareWindow: { show() {}, prepare() {} },
    sendTestCommand: async () => ok({ success: true, message: '', resultCode: 0 }),
    ...deps,
  });
  // A member of `config` replaces the default as a whole; lists aren't merged.
  const whole: LiveConfig = {
    ...emptyLiveConfig('mira', 'tiktok'),
    gameId: GAME,
    engine: 'unity',
    ...config,
  };
  // Filters anew at each call, so a result taken earlier doesn't grow with later pushes.
  const pushes = (channel: string) =>
    pushed.filter((push) => push.channel === channel).map(({ payload }) => payload);
  return {
    clock,
    manager,
    sent,
    posts,
    pushes,
    connectors,
    // Each connect uses the same configuration; only the session id can differ.
    connect: (sessionId = 'session-1') => manager.connect(whole, sessionId),
    /** Something that a viewer does, on the connector that is connected now. */
    send: <E extends keyof LiveViewerEvents>(event: E, payload: LiveViewerEvents[E]) =>
      connectors.at(-1)?.emit<keyof LiveViewerEvents>(event, payload),
    /** The lines of the activity feed. */
    lines: () => (pushes('LIVE_EVENT_LOG') as LiveEventLogEntry[]).map(({ label }) => label),
    /** One frame of a gift. */
    sendGift: (giftId: string, fields = {}) =>
      connectors.at(-1)?.emit('gift', {
        giftId,
        giftName: giftId,
        repeatCount: 1,
        repeatEnd: true,
        value: { amount: 5, unit: 'diamonds' },
        giftImageUrl: null,
        user: ANN,
        ...fields,
      }),
  };
}
