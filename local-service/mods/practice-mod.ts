/*
 * Plays a game's end of an HTTP command protocol in memory, with faults that can be switched on. A
 * POST enters at `answer`, which parses it and hands it to `init`, where the credentials are
 * stored, or to `command`, where the signature is checked against them. Signed and unsigned
 * commands meet in `dispatch`, which answers a repeated id from memory; new commands go on to
 * `run` and end up in `commands`. Before an init succeeds only unsigned commands get through, and
 * after it only signed ones. The ids of executed commands come back through the health.
 */
import { createHmac } from 'node:crypto';
import { z } from 'zod';
import type { Clock } from '#shared/clock.ts';
import { sameText } from '../same-text.ts';
import { memberText } from './json-text.ts';
import type { GameAnswer, PracticeGame, RunCommand } from './practice-game.ts';

/**
 * Travels among the params; `dispatch` takes it out, so recorded commands don't contain it.
 */
const DISPATCH_ID = '__kvrDispatchId';
const KEPT_IDS = 256;
const KEPT_COMMANDS = 10_000;
const LATE_MS = 3000;
const SLOW_MS = 1000;

/**
 * "empty" runs the command and loses its answer; "late" runs it and tells so only after three seconds; "slow" runs one
 * a second; "stale" and "not-dequeued" accept it and never run it, the first one because the game's own loop stands
 * still.
 */
export type ModFault =
  'empty' | 'html' | 'signature' | 'refuse-init' | 'late' | 'slow' | 'stale' | 'not-dequeued' | 'hang';

const initSchema = z.object({
  token: z.string().min(1),
  actionMap: z.array(z.object({ commandCode: z.string(), actionId: z.string() })),
  replayWindowMs: z.number().default(30_000),
});
const envelopeSchema = z.object({
  actionId: z.string(),
  params: z.record(z.string(), z.unknown()),
  ts: z.number(),
  sig: z.string(),
});

const done = (message: string): GameAnswer => ({
  status: 200,
  body: { success: true, message, resultCode: 0 },
});
const refusal = (status: number, message: string): GameAnswer => ({
  status,
  body: { success: false, message },
});

/** The game's side of the command protocol, for one game, from its start to its end. */
export class PracticeMod implements PracticeGame {
  readonly commands: RunCommand[] = [];
  /** What health, status and state say beside the usual. */
  reports: Record<string, unknown> = {};
  private credentials: z.output<typeof initSchema> | null = null;
  private answers = new Map<string, GameAnswer>();
  private recentIds: string[] = [];
  private faults: { kind: ModFault; left: number }[] = [];
  private standsStillSince: number | null = null;
  private busyUntil = 0;

  constructor(
    private readonly about: { slug: string; modVersion: string; codes: ReadonlySet<string> },
    private readonly clock: Clock,
  ) {}

  /** Makes the next posts go wrong; the returned function lifts it. */
  fail(kind: ModFault, times = Number.POSITIVE_INFINITY): () => void {
    // The list and the returned function share this object, so setting `left` to zero lifts the
    // fault. The spent entry stays in the list and `takeFault` passes over it.
    const fault = { kind, left: times };
    this.faults.push(fault);
    // Set at once, so the health shows a halted loop before any command has been posted.
    if (kind === 'stale') this.standsStillSince = this.clock.now();
    return () => {
      fault.left = 0;
      this.standsStillSince = null;
    };
  }

  /** The game was closed: it knows neither its token nor what it ran. */
  forget(): void {
    // Faults, reports and recorded commands stay, and a command still waiting for its delay is
    // carried out all the same.
    this.credentials = null;
    this.answers.clear();
    this.recentIds = [];
  }

  answer(method: string, target: string, text: string): GameAnswer {
    const [path = ''] = target.split('?');
    if (method === 'GET' && path === '/health') return { status: 200, body: this.health() };
    if (method === 'GET' && path === '/status') return { status: 200, body: this.status() };
    if (method === 'GET' && path === '/state')
      return { status: 200, body: { eligible: true, ...this.reports } };
    if (method !== 'POST' || !['/init', '/command'].includes(path)) return refusal(404, 'Unknown path');

    // Only posts to the two known paths get this far, so health checks never use up a fault.
    if (this.takeFault('hang')) return 'nothing';
    if (this.takeFault('html')) return { raw: '<!doctype html><title>Not a mod</title>' };
    let body: unknown;
    try {
      body = JSON.parse(text);
    } catch {
      return refusal(400, 'The body is not JSON');
    }
    // The raw text goes along because `command` builds the signed string from it, not from the
    // parsed body.
    return path === '/init' ? this.init(body) : this.command(body, text);
  }

  private init(body: unknown): GameAnswer {
    if (this.takeFault('refuse-init')) return refusal(404, 'Unknown path');
    const parsed = initSchema.safeParse(body);
    if (!parsed.success) return refusal(400, 'Missing token or action map');
    // A later init replaces the token, the action map and the window together, while remembered
    // answers stay.
    this.credentials = parsed.data;
    return done('initialized');
  }

  private command(body: unknown, text: string): GameAnswer {
    if (this.takeFault('signature')) return refusal(401, 'Invalid signature');
    const envelope = envelopeSchema.safeParse(body);
    // A body that doesn't fit the envelope counts as an unsigned command, which passes only while
    // there are no credentials.
    if (!envelope.success) return this.unsigned(body);
    if (!this.credentials) return refusal(401, 'HMAC not initialized');

    const { token, actionMap, replayWindowMs } = this.credentials;
    const { actionId, params, ts, sig } = envelope.data;
    const signed = `${actionId}.${ts}.${memberText(text, 'params')}`;
    const action = actionMap.find((entry) => entry.actionId === actionId);
    const genuine = sameText(sig, createHmac('sha256', token).update(signed).digest('hex'));
    // The window reaches both ways: with 30,000 ms and the clock at 100,000, a `ts` from 70,000 to
    // 130,000 passes.
    const recent = Math.abs(this.clock.now() - ts) <= replayWindowMs;
    // An unknown action, a wrong signature and an old timestamp get the same answer, so the caller
    // can't tell them apart.
    if (!action || !genuine || !recent) return refusal(401, 'Invalid signature');
    return this.dispatch(action.commandCode, params);
  }

  private unsigned(body: unknown): GameAnswer {
    if (this.credentials) return refusal(401, 'Missing required fields: actionId, params, ts, sig');
    const { command, ...params } = (body ?? {}) as Record<string, unknown>;
    if (typeof command !== 'string') return refusal(400, 'There is no command');
    return this.dispatch(command, params);
  }

  private dispatch(code: string, { [DISPATCH_ID]: id, ...params }: Record<string, unknown>): GameAnswer {
    // A repeated id gets its first answer again, even a refusal, and nothing runs twice. Commands
    // without a string id are not remembered.
    const earlier = typeof id === 'string' && this.answers.get(id);
    if (earlier) return earlier;
    const answer = this.about.codes.has(code)
      ? this.run(code, params, id)
      : refusal(404, `Unknown command: ${code}`);
    if (typeof id === 'string') this.answers.set(id, answer);
    // A Map yields its keys in the order of insertion, so the oldest go first: with 257 answers
    // one is deleted, and the next round stops.
    for (const oldest of this.answers.keys()) {
      if (this.answers.size <= KEPT_IDS) break;
      this.answers.delete(oldest);
    }
    // Taken after the answer is stored, so the command has already been handled and a retry with
    // the same id receives the real answer.
    return this.takeFault('empty') ? { raw: '' } : answer;
  }

  private run(code: string, params: Record<string, unknown>, id: unknown): GameAnswer {
    // The reply looks like success, but neither `commands` nor `recentIds` changes. One command
    // uses up only one of the two faults.
    if (this.takeFault('stale') || this.takeFault('not-dequeued')) return done('queued');
    // A command that is really taken sets the loop moving again, and the next health has a current
    // heartbeat.
    this.standsStillSince = null;
    if (this.takeFault('slow')) {
      const now = this.clock.now();
      // Slow commands queue up behind each other: one at 5000 is due at 6000, and another at 5200
      // is due at 7000, so it waits 1800 ms.
      this.busyUntil = Math.max(this.busyUntil, now) + SLOW_MS;
      this.clock.after(this.busyUntil - now, () => this.carryOut(code, params, id));
    } else this.carryOut(code, params, id);
    return done('queued');
  }

  private carryOut(code: string, params: Record<string, unknown>, id: unknown): void {
    this.commands.push({ code, params, at: this.clock.now() });
    if (this.commands.length > KEPT_COMMANDS) this.commands.shift();
    if (typeof id === 'string') {
      // With "late" the command is recorded right away, and only its id is held back from the
      // health.
      const tell = () => {
        this.recentIds = [...this.recentIds, id].slice(-KEPT_IDS);
      };
      if (this.takeFault('late')) this.clock.after(LATE_MS, tell);
      else tell();
    }
  }

  private takeFault(kind: ModFault): boolean {
    // Faults of one kind are used in the order they were added. An endless one stays endless,
    // since infinity minus one is infinity.
    const fault = this.faults.find((candidate) => candidate.kind === kind && candidate.left > 0);
    if (fault) fault.left -= 1;
    return fault !== undefined;
  }

  private health(): Record<string, unknown> {
    // When the loop has stood still since 100,500, the tick stays at 100 and the heartbeat is
    // 40,000, a minute before that tick.
    const tick = Math.floor((this.standsStillSince ?? this.clock.now()) / 1000);
    // A loop that stands still was alive long enough ago to be noticed at once.
    const heartbeatMs = this.standsStillSince === null ? tick * 1000 : (tick - 60) * 1000;
    // `reports` is spread last, so it can replace any of these members as well as add to them.
    return {
      modVersion: this.about.modVersion,
      gameVersion: '1.14.2',
      playerName: 'Mira',
      worldName: 'Practice world',
      serverRunning: true,
      gameSlug: this.about.slug,
      buildOrigin: 'practice',
      dispatcher: { heartbeatMs, consecutiveErrors: 0, tick, recentDispatchIds: this.recentIds },
      ...this.reports,
    };
  }

  private status(): Record<string, unknown> {
    return { inWorld: true, playerCount: 1, playerPosition: { x: 12, y: 64, z: -7 }, ...this.reports };
  }
}
