/*
 * Builds a live session around an in-memory service, for tests of the lucky plays. The service
 * reads and edits one stored object, records posted plays and cancellations, and can be told by
 * path to answer late or with a set result. Session and setup share that service, one clock and
 * one flag, and the returned object adds short readers for what was sent and pushed. `luckyDesk`
 * returns a desk that isn't connected yet; `liveLuckyDesk` connects it first.
 */
import { wait } from '#shared/clock.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyPlayConfig } from '#shared/lucky/play-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyQueueState } from '#shared/lucky/queue-state.ts';
import { luckyLiveConfigSchema } from '#shared/lucky/records-schema.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import { ANN, command, GAME, liveSession } from '../../live/testing/live-session.ts';
import { createSignInGeneration } from '../../service/sign-in-generation.ts';
import { createLuckySetup } from '../setup/setup.ts';

/** The classic wheel at its full length, from its post: the fire, and the start of the next play. */
export const FIRE_MS = 5900;
export const TURN_MS = 8600 + 1500;

export const OTHER_GAME = 'game-other';
const COMMANDS = [
  command('tornado', { name: 'Tornado' }),
  command('rain'),
  command('wipe', { category: 'Reset' }),
];

/**
 * The code is both id and command code, so two entries of the same code share an id unless
 * `fields`, spread last, sets another.
 */
export const entry = (code: string, fields = {}) => ({
  id: code,
  type: 'command',
  enabled: true,
  commandCode: code,
  ...fields,
});
export const CHALLENGE = { id: 'sing', type: 'challenge', enabled: true, label: 'Sing' };

type SessionOptions = NonNullable<Parameters<typeof liveSession>[0]>;

interface Options extends Pick<SessionOptions, 'answer' | 'sendTestCommand' | 'createLucky'> {
  entries?: object[];
  playConfig?: Partial<LuckyPlayConfig>;
  engine?: string;
}

/**
 * Either part may be left out: `afterMs` alone delays the normal answer, `answer` alone replaces
 * it at once.
 */
export type Trouble = { afterMs?: number; answer?: ApiResult };

/** A live session with both kinds, on virtual time. The gift "wheel" turns the wheel, "cards" draws a card. */
export function luckyDesk({
  entries = [entry('tornado')],
  playConfig,
  engine = 'unity',
  ...deps
}: Options = {}) {
  // Writes through the service change these objects in place. Each trigger's gift id is the kind
  // itself, which lets `gift` below reach a kind by its name.
  const stored = {
    widgets: LUCKY_KINDS.map((kind) => ({ kind, enabled: true, playConfig, style: {} })),
    profiles: LUCKY_KINDS.flatMap((kind) => [
      { kind, gameId: GAME, enabled: true, entries },
      { kind, gameId: OTHER_GAME, enabled: true, entries: [entry('rain')] },
    ]),
    triggers: LUCKY_KINDS.map((kind) => ({ id: kind, kind, enabled: true, trigger: 'gift', giftId: kind })),
  };
  // An object, not a plain boolean, so that a test can flip it while the session runs.
  const flag = { isOn: true };
  /** By the last part of a path. */
  const troubles = new Map<string, Trouble>();
  const posted: (LuckyPlayMessage & { at: number })[] = [];
  const cancelled: string[] = [];

  // The first three parts of a path are dropped: '/a/b/wheel/profiles/game-other' leaves 'wheel',
  // 'profiles' and 'game-other'.
  function serve(path: string, body: unknown): unknown {
    const [kind, what, gameId] = path.split('/').slice(3);
    const widget = stored.widgets.find((other) => other.kind === kind);
    const profile = stored.profiles.find((other) => other.kind === kind && other.gameId === gameId);
    // `clock` is assigned further down, so a play can be posted only once the session has been
    // built.
    if (what === 'play') posted.push({ ...(body as LuckyPlayMessage), at: clock.now() });
    if (what === 'cancel') cancelled.push((body as LuckyPlayMessage).playId);
    if (what === 'commands') return { commands: COMMANDS };
    // A read has no body, and then `Object.assign` leaves the profile as it is, so one line serves
    // reads and writes.
    if (what === 'profiles') return { profile: profile ? Object.assign(profile, body) : null };
    if (widget) return what ? { dispatched: true } : Object.assign(widget, body);
    return kind ? stored : { widgets: Object.fromEntries(stored.widgets.map((one) => [one.kind, one])) };
  }
  async function call<T>(path: string, body?: unknown): Promise<ApiResult<T>> {
    const { afterMs, answer } = troubles.get(path.split('/').at(-1) ?? '') ?? {};
    // The request takes effect before the delay and even when a set answer replaces the result, as
    // if only the reply were lost. The clone keeps callers from holding objects that later writes
    // change.
    const data = structuredClone(serve(path, body));
    if (afterMs) await wait(clock, afterMs);
    return (answer ?? ok(data)) as ApiResult<T>;
  }
  const service = {
    session: createSignInGeneration(),
    // Passes on the path alone, so that a second argument of a read can't arrive as a body and be
    // merged.
    get: <T>(path: string) => call<T>(path),
    post: call,
    put: call,
    patch: call,
    del: call,
  };

  const session = liveSession({
    isEnabled: (key) => key === 'lucky.widgets' && flag.isOn,
    service,
    config: { engine, commands: COMMANDS, lucky: luckyLiveConfigSchema.parse(stored) },
    ...deps,
  });
  const { clock, manager } = session;
  const setup = createLuckySetup({
    service,
    catalogue: { getCatalogGame: () => Promise.reject(new Error('unreachable')) },
    manager,
    isFlagOn: () => flag.isOn,
    clock,
    log() {},
  });
  const { orchestrator } = manager.lucky;
  return {
    ...session,
    ...setup,
    orchestrator,
    stored,
    flag,
    troubles,
    posted,
    cancelled,
    gift: (kind: LuckyKind, units = 1, name = 'Ann') =>
      session.sendGift(kind, {
        giftName: 'Rose',
        repeatCount: units,
        user: { ...ANN, id: name, handle: name.toLowerCase(), displayName: name },
      }),
    state: (kind: LuckyKind = 'wheel') => orchestrator.getQueueState(kind),
    states: () => session.pushes('LUCKY_QUEUE_STATE') as LuckyQueueState[],
    notices: () => session.pushes('LUCKY_NOTICE'),
    // One string for each sent command, such as 'tornado 5900', so code, time and order can be
    // compared together.
    fires: () => session.sent.map(({ code, at }) => `${code} ${at}`),
    /** The activity lines of the plays. */
    playLines: () => session.lines().filter((line) => /Verer|Zeriv|Vizar|rejected/.test(line)),
  };
}

export async function liveLuckyDesk(options?: Options) {
  const desk = luckyDesk(options);
  await desk.connect();
  return desk;
}

/**
 * The failure comes after 4000 ms of virtual time, though `serve` has handled the request by then.
 */
export const TIMED_OUT: Trouble = { afterMs: 4000, answer: fail('NETWORK_ERROR', 'timed out') };
