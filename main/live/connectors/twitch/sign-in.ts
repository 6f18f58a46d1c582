/*
 * Runs one device code sign-in at a time, from requesting the code to storing the tokens. `start`
 * schedules the first poll, and each poll schedules the next until Twitch approves, denies or the
 * code expires; approved tokens are validated for the account's name and then saved. The status
 * comes from the pending sign-in, else from the last failure, else from the stored record. Since
 * requests can't be called back, everything that awaits compares its generation afterwards and
 * gives up if it was superseded.
 */
import type { Cancel, Clock } from '#shared/clock.ts';
import type { TwitchAuthStatus } from '#shared/live/twitch-account.ts';
import { errorText } from '#shared/result.ts';
import { CONNECTION_CANCELLED } from '../connector.ts';
import type { DevicePoll, TwitchDeviceGrant, TwitchIdentity, TwitchTokenRecord } from './identity.ts';
import { IdentityRefusal, TWITCH_SCOPES } from './identity.ts';
import type { EncryptedFileTokenStorage } from './token-storage.ts';

const SLOW_DOWN_MS = 5000;

interface Dependencies {
  identity: TwitchIdentity;
  storage: Pick<EncryptedFileTokenStorage, 'load' | 'save' | 'clear'>;
  clock: Clock;
}

/** A sign-in that waits for the streamer. */
interface Flow {
  clientId: string;
  grant: TwitchDeviceGrant;
  /**
   * On the clock's own scale, in milliseconds.
   */
  deadline: number;
  intervalMs: number;
}

/** Connects the streamer's Twitch account with a code that is typed in the browser. */
export class TwitchDeviceAuthSession {
  /** Incremented by every start and disconnect: results of an older number are ignored. */
  private generation = 0;
  private pending: TwitchAuthStatus | null = null;
  /** How the last sign-in ended without an account. */
  private outcome: TwitchAuthStatus | null = null;
  private cancelPoll: Cancel = () => {};

  constructor(private readonly deps: Dependencies) {}

  async getStatus(): Promise<TwitchAuthStatus> {
    // Loaded before the fields are looked at, so that they are read as they stand after the wait
    // and not before it.
    const record = await this.deps.storage.load();
    if (this.pending) return this.pending;
    if (this.outcome) return this.outcome;
    return record ? { state: 'connected', login: record.login } : { state: 'disconnected' };
  }

  /** Replaces a pending sign-in. */
  async start(clientId: string): Promise<TwitchDeviceGrant> {
    const { identity, clock } = this.deps;
    // Comes before the request, so the old code's polls stop at once. If the request then fails,
    // nothing is pending and the status falls back to the stored record.
    const generation = this.supersede();
    const grant = await identity.requestDeviceCode(clientId, TWITCH_SCOPES);
    if (generation !== this.generation) throw new Error(CONNECTION_CANCELLED);
    const { userCode, verificationUri, expiresIn, intervalSeconds } = grant;
    this.pending = { state: 'pending', userCode, verificationUri };
    // A code valid for 1800 seconds ends 1,800,000 ms after its answer arrived.
    const deadline = clock.now() + expiresIn * 1000;
    this.schedulePoll({ clientId, grant, deadline, intervalMs: intervalSeconds * 1000 });
    return grant;
  }

  /** Rejects when the stored tokens can't be deleted. */
  async disconnect(): Promise<void> {
    // Comes first, so that a sign-in still waiting for Twitch can't save its tokens after the
    // deletion. A save that has already begun is finished before the deletion, as the storage runs
    // its calls in order.
    this.supersede();
    await this.deps.storage.clear();
  }

  private supersede(): number {
    this.cancelPoll();
    this.pending = null;
    this.outcome = null;
    this.generation += 1;
    return this.generation;
  }

  /**
   * Null means success: with neither field set, `getStatus` reports what the storage holds.
   */
  private finish(outcome: TwitchAuthStatus | null): void {
    this.pending = null;
    this.outcome = outcome;
  }

  private schedulePoll(flow: Flow): void {
    this.cancelPoll = this.deps.clock.after(flow.intervalMs, () => void this.poll(flow));
  }

  private async poll(flow: Flow): Promise<void> {
    const { clock, identity } = this.deps;
    // Noted before the request, to be compared once the answer is there: cancelling the timer
    // doesn't stop a poll under way.
    const { generation } = this;
    if (clock.now() >= flow.deadline) return this.finish({ state: 'expired' });
    let answer: DevicePoll;
    try {
      answer = await identity.pollDeviceCodeOnce(flow.clientId, flow.grant.deviceCode, TWITCH_SCOPES);
    } catch (error) {
      if (generation !== this.generation) return;
      if (error instanceof IdentityRefusal) return this.finish({ state: 'error', message: error.message });
      // The network may be back before the code runs out.
      return this.schedulePoll(flow);
    }
    if (generation !== this.generation) return;
    if (answer.state === 'authorized') return this.completeGrant(answer.record, generation);
    if (answer.state === 'denied' || answer.state === 'expired') return this.finish({ state: answer.state });
    // Changes the flow itself, so the longer wait holds for all later polls: 5 seconds become 10,
    // and 15 after a second such answer.
    if (answer.state === 'slow_down') flow.intervalMs += SLOW_DOWN_MS;
    this.schedulePoll(flow);
  }

  private async completeGrant(record: TwitchTokenRecord, generation: number): Promise<void> {
    const { identity, storage } = this.deps;
    // A sign-in is worth keeping without the account's name, too.
    const owner = await identity.validateToken(record.accessToken).catch(() => null);
    // Without this check, tokens of a replaced or disconnected sign-in would be stored.
    if (generation !== this.generation) return;
    let outcome: TwitchAuthStatus | null = null;
    try {
      await storage.save({ ...record, userId: owner?.userId ?? null, login: owner?.login ?? null });
    } catch (error) {
      outcome = { state: 'error', message: errorText(error) };
    }
    // Saving takes time, too: finishing an outdated sign-in here would wipe the pending state of a
    // newer one.
    if (generation === this.generation) this.finish(outcome);
  }
}
