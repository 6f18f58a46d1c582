import type { Account, AccountUser, Credentials, LoginInput } from '#shared/account/account.ts';
import { keyedQueue } from '#shared/async.ts';
import type { Clock } from '#shared/clock.ts';
import { wait } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import type { Catalogue } from '../service/catalogue.ts';
import type { RequestOptions, ServiceClient } from '../service/service-client.ts';
import type { SignInGeneration } from '../service/sign-in-generation.ts';
import { confirmed, withMembers } from '../service/with-members.ts';
import type { FeatureFlags } from './feature-flags.ts';
import type { Heartbeat } from './heartbeat.ts';
import type { LegalDocuments } from './legal-documents.ts';
import { waitAtMost } from './wait-at-most.ts';

const ME_TIMEOUT_MS = 10_000;
const GET_ME_CONFIRM_DELAY_MS = 5000;
/** After this the sign-in continues without flags and legal check, which follow in the background. */
const LOADS_LIMIT_MS = 10_000;
/** The interface waits for the log-out. */
const LOGOUT_CALL_LIMIT_MS = 5000;
/** A window that hangs lets go of nothing. */
const RELEASE_LIMIT_MS = 2000;

/** What begins and ends with a sign-in besides the account's own parts. */
export interface SignInCompanions {
  /** Sets the user in the session log. */
  setLogUser(userId: string | null): void;
  pushSessionExpired(): void;
  isLive(): boolean;
  /** Resolves when the service has been notified. */
  endLive(): Promise<unknown>;
  /** Sends the pending gift reports and telemetry. */
  flushReports(): Promise<unknown>;
  /** What one account has chosen must never reach another. */
  forgetSettings(): void;
}

interface Dependencies {
  service: ServiceClient;
  catalogue: Pick<Catalogue, 'setCatalogUser' | 'invalidateCatalogCache'>;
  flags: FeatureFlags;
  legal: Pick<LegalDocuments, 'checkLegalOnSignIn' | 'clearLegalSession'>;
  heartbeat: Pick<Heartbeat, 'startHeartbeat' | 'stopHeartbeat' | 'isRunning'>;
  generation: SignInGeneration;
  companions: SignInCompanions;
  clock: Clock;
  log: Log;
}

/** Who is signed in, and all that belongs to them. */
export function createSignIn(deps: Dependencies) {
  const { service, catalogue, flags, legal, heartbeat, generation, companions, clock, log } = deps;
  /** Calls that change the cookie run one after another: none may undo what another has just done. */
  const queue = keyedQueue();
  const inOrder = <T>(work: () => Promise<T>): Promise<T> => queue('cookie', work);
  let signedIn = false;
  /** Whose live session and settings these are. They outlive an expired sign-in. */
  let owner: string | null = null;
  let loadsHang = false;
  /** Whether the present sign-in has its flags. The heartbeat brings what changes later. */
  let hasFlags = () => false;
  let communityGiftRefreshRequested = false;
  let accountAsked = () => {};
  /** The window's first account check, which began while it opened. */
  let ahead: { isSame: () => boolean; answer: Promise<ApiResult<Account>> } | null = null;

  /** The service has answered with another session cookie. */
  function cookieChanged(): void {
    service.session.grow();
    generation.grow();
  }

  async function loadFlags(): Promise<void> {
    if (hasFlags()) return;
    const isSame = generation.mark();
    const { ok } = await flags.loadFeatureFlags();
    if (ok) hasFlags = isSame;
  }

  /** Resolves when the interface may continue. */
  async function begin(userId: string): Promise<void> {
    const isSame = generation.mark();
    if (owner !== null && owner !== userId) void leaveAccount();
    owner = userId;
    signedIn = true;
    companions.setLogUser(userId);
    flags.setFeatureFlagUser(userId);
    catalogue.setCatalogUser(userId);
    // The streamer is signed in even if these fail.
    const loads = Promise.all([loadFlags(), legal.checkLegalOnSignIn(userId)]).then(() => {
      loadsHang = false;
    });
    // A log-in is followed by an account check: both together wait no longer than one.
    if (!loadsHang) loadsHang = !(await waitAtMost(clock, LOADS_LIMIT_MS, loads));
    if (isSame()) heartbeat.startHeartbeat();
  }

  function end(): void {
    signedIn = false;
    loadsHang = false;
    generation.grow();
    heartbeat.stopHeartbeat();
    companions.setLogUser(null);
    legal.clearLegalSession();
    catalogue.setCatalogUser(null);
    catalogue.invalidateCatalogCache();
  }

  function leaveAccount(): Promise<unknown> {
    owner = null;
    companions.forgetSettings();
    return finishLive();
  }

  /** Needs the account's own cookie. Ending the session closes open combos, so their reports are flushed too. */
  const finishLive = (): Promise<unknown> => Promise.all([companions.endLive(), companions.flushReports()]);

  /** The last edits and the overlays' resting states are calls with the account's own cookie, too. */
  const lastCalls = (finished: Promise<unknown>): Promise<unknown> =>
    waitAtMost(clock, LOGOUT_CALL_LIMIT_MS, Promise.all([finished, service.settled()]));

  function signOut(): Promise<unknown> {
    end();
    const liveEnded = leaveAccount();
    flags.clearFeatureFlags();
    return liveEnded;
  }

  /** Whoever has signed in meanwhile keeps their cookie. */
  const clearCookie = (isSame: () => boolean): Promise<void> =>
    inOrder(async () => {
      if (isSame()) await service.clearSessionCookie();
    });

  async function handleSessionExpired(source: 'heartbeat' | 'get-me'): Promise<void> {
    const heartbeatWasRunning = heartbeat.isRunning();
    end();
    flags.keepWithoutUser();
    const isSame = generation.mark();
    await clearCookie(isSame);
    if (!isSame()) return;
    log('warn', 'session expired; showing sign-in', { source, heartbeatWasRunning });
    companions.pushSessionExpired();
    // Not before: a page that loses its flag closes, with all that is being written there. In front of an audience,
    // random events, prizes and speech go on.
    if (!companions.isLive()) flags.clearFeatureFlags();
  }

  /**
   * A single UNAUTHORIZED may be a glitch of the service, so with a session cookie it is confirmed by a second request.
   */
  async function loadMeConfirmingUnauthorized(isSame: () => boolean): Promise<ApiResult<Account>> {
    const ask = async () =>
      withMembers(['user'], await service.get<Account>('/api/me', { timeoutMs: ME_TIMEOUT_MS }));
    const first = await ask();
    if (first.ok || first.code !== 'UNAUTHORIZED' || !(await service.hasSessionCookie())) return first;
    if (!isSame()) return first;
    const { requestId } = first;
    log('warn', 'getMe unauthorized with a session cookie; confirming once', { requestId });
    await wait(clock, GET_ME_CONFIRM_DELAY_MS);
    if (!isSame()) return first;
    const second = await ask();
    if (!second.ok && second.code === 'UNAUTHORIZED') await clearCookie(isSame);
    return second;
  }

  function requestCommunityGifts(): void {
    if (communityGiftRefreshRequested) return;
    communityGiftRefreshRequested = true;
    void service.post('/api/me/community-gift/refresh', {});
  }

  /** Asks again when a log-in or log-out came in between. */
  async function checkAccount(): Promise<ApiResult<Account>> {
    for (;;) {
      await inOrder(async () => {});
      const isSame = generation.mark();
      const answer = await loadMeConfirmingUnauthorized(isSame);
      if (!isSame()) continue;
      if (answer.ok) {
        await begin(answer.data.user.id);
        if (!isSame()) continue;
        requestCommunityGifts();
      } else if (answer.code === 'UNAUTHORIZED' && signedIn) await handleSessionExpired('get-me');
      return answer;
    }
  }

  return {
    handleSessionExpired,

    /** The account check that follows makes the new streamer a signed-in one. */
    async signUp(input: Credentials): Promise<ApiResult<{ user: AccountUser }>> {
      const answer = withMembers(
        ['user'],
        await service.post<{ user: AccountUser }>('/api/auth/signup', input),
      );
      if (!answer.ok) return answer;
      catalogue.invalidateCatalogCache();
      await inOrder(async () => {
        const login = await service.post('/api/auth/login', input);
        if (login.ok) cookieChanged();
      });
      return answer;
    },

    async login(input: LoginInput): Promise<ApiResult<{ user: AccountUser }>> {
      const { answer, begun } = await inOrder(async () => {
        const answer = withMembers(
          ['user'],
          await service.post<{ user: AccountUser }>('/api/auth/login', input),
        );
        if (!answer.ok) return { answer };
        cookieChanged();
        heartbeat.stopHeartbeat();
        catalogue.invalidateCatalogCache();
        return { answer, begun: begin(answer.data.user.id) };
      });
      await begun;
      return answer;
    },

    /** Begins the account check for which the window will ask first. */
    askAhead(): void {
      ahead = { isSame: generation.mark(), answer: checkAccount() };
    },

    /** The current account. */
    getMe(): Promise<ApiResult<Account>> {
      accountAsked();
      const first = ahead;
      ahead = null;
      return first?.isSame() ? first.answer : checkAccount();
    },

    async logout(): Promise<ApiResult<{ success: true }>> {
      let liveEnded = signOut();
      return inOrder(async () => {
        // A pending log-in may have completed by now; the log-out came later.
        if (signedIn) liveEnded = signOut();
        const limit = { timeoutMs: LOGOUT_CALL_LIMIT_MS };
        await Promise.all([
          lastCalls(liveEnded),
          service.post('/api/presence/disconnect', { reason: 'logout' }, limit),
        ]);
        const answer = confirmed(await service.post('/api/auth/logout', {}, limit));
        // Even if the request failed: the next start must not be signed in.
        await service.clearSessionCookie();
        return answer;
      });
    },

    /**
     * Replaces this session by another. `release` tells the interface to send its last edits, to let go of this account
     * and to ask for the next one: what it sent later would change that one's records.
     */
    adoptSession: (sessionToken: string, release: () => void): Promise<ApiResult> =>
      inOrder(async () => {
        const adopt = async (options?: RequestOptions) =>
          confirmed(await service.post('/api/auth/adopt-session', { sessionToken }, options));
        // A dry run, so that a refused link changes nothing.
        const tried = await adopt({ withoutCookies: true });
        if (!tried.ok) return tried;
        const released = new Promise<void>((resolve) => {
          accountAsked = resolve;
        });
        release();
        await waitAtMost(clock, RELEASE_LIMIT_MS, released);
        await lastCalls(companions.isLive() ? finishLive() : companions.flushReports());
        // The account check that the window waits for starts it again.
        heartbeat.stopHeartbeat();
        const answer = await adopt();
        if (!answer.ok) return answer;
        cookieChanged();
        catalogue.invalidateCatalogCache();
        return answer;
      }),

    /** Clears the flags that an expired sign-in kept for the stream. */
    liveEnded(): void {
      if (!signedIn) flags.clearFeatureFlags();
    },
  };
}

export type SignIn = ReturnType<typeof createSignIn>;
