/*
 * Speaks to Twitch's OAuth endpoints for a sign-in by device code. A caller first requests a code,
 * then polls with it until the answer is something other than pending or slow_down, and later
 * trades the refresh token for a new record. Nothing is remembered between calls: the caller keeps
 * the grant and the record and passes them back in. A token answer names no account, so the user's
 * id and login come from validating the access token.
 */
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { ConnectFailure } from '../failure-lines.ts';

/** What the connector listens to needs these rights. */
export const TWITCH_SCOPES = [
  'user:read:chat',
  'bits:read',
  'channel:read:subscriptions',
  'moderator:read:followers',
] as const;

/**
 * Used when the answer to the device code request names no interval.
 */
const DEFAULT_POLL_INTERVAL_S = 5;
const TIMEOUT_MS = 15_000;
const DEVICE_GRANT = 'urn:ietf:params:oauth:grant-type:device_code';

export interface TwitchDeviceGrant {
  deviceCode: string;
  /** What the streamer types, or finds typed, under the address. */
  userCode: string;
  verificationUri: string;
  expiresIn: number;
  intervalSeconds: number;
}

/** What is kept of a sign-in. */
export interface TwitchTokenRecord {
  /** The application's id that the sign-in was made for. */
  clientId: string;
  accessToken: string;
  refreshToken: string;
  scopes: string[];
  /** Seconds, from the moment at which the token was asked for. */
  expiresIn: number;
  /**
   * Milliseconds, on the clock passed in as `now`, whereas `expiresIn` is in seconds: multiply
   * that by 1000 before adding the two.
   */
  obtainmentTimestamp: number;
  /**
   * Null in a fresh record. The sign-in fills in both this and the login after validating the
   * token, and leaves them null if that fails.
   */
  userId: string | null;
  login: string | null;
}

export type DevicePoll =
  | { state: 'authorized'; record: TwitchTokenRecord }
  | { state: 'pending' | 'slow_down' | 'denied' | 'expired' };

/** Twitch refused the request, unlike a network error. */
export class IdentityRefusal extends Error {}

/**
 * Reads the body, which can be done only once per response, so call it just for answers that
 * nobody else parses. A body that isn't JSON, or that has neither field, yields the status, such
 * as "HTTP 502".
 */
async function readIdErrorMessage(response: Response): Promise<string> {
  const body = await response.json().catch(() => null);
  return body?.message || body?.error || `HTTP ${response.status}`;
}

type TokenAnswer = {
  access_token: string;
  refresh_token: string;
  expires_in: number;
  scope?: string[] | string;
};

function recordFromTokenResponse(
  clientId: string,
  answer: TokenAnswer,
  obtainmentTimestamp: number,
): TwitchTokenRecord {
  // The scopes may come as a list, as one text separated by spaces, or not at all. "a b" becomes
  // two entries, and an empty text becomes an empty list because the blank piece is filtered out.
  const { scope = [] } = answer;
  return {
    clientId,
    accessToken: answer.access_token,
    refreshToken: answer.refresh_token,
    scopes: Array.isArray(scope) ? scope : scope.split(' ').filter(Boolean),
    expiresIn: answer.expires_in,
    obtainmentTimestamp,
    userId: null,
    login: null,
  };
}

interface Options {
  identityUrl: string;
  now(): number;
  fetch?: typeof fetch;
}

/** The calls to Twitch's identity service. */
export function createTwitchIdentity({ identityUrl, now, fetch: ask = fetch }: Options) {
  // Rejects when the network fails or the time limit passes, but resolves for an error status:
  // every caller has to check `response.ok` itself.
  const postForm = (path: string, form: Record<string, string>): Promise<Response> =>
    ask(`${identityUrl}/oauth2${path}`, {
      method: 'POST',
      headers: { 'content-type': 'application/x-www-form-urlencoded' },
      body: new URLSearchParams(form).toString(),
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });

  return {
    async requestDeviceCode(clientId: string, scopes: readonly string[]): Promise<TwitchDeviceGrant> {
      const response = await postForm('/device', { client_id: clientId, scopes: scopes.join(' ') });
      if (!response.ok) {
        throw new IdentityRefusal(`Twitch device code request failed: ${await readIdErrorMessage(response)}`);
      }
      const answer = await response.json();
      return {
        deviceCode: answer.device_code,
        userCode: answer.user_code,
        verificationUri: answer.verification_uri,
        expiresIn: answer.expires_in,
        intervalSeconds: answer.interval ?? DEFAULT_POLL_INTERVAL_S,
      };
    },

    async pollDeviceCodeOnce(
      clientId: string,
      deviceCode: string,
      scopes: readonly string[],
    ): Promise<DevicePoll> {
      // Taken before the request: the lifetime then seems to end slightly early rather than late,
      // however long the answer takes.
      const askedAt = now();
      const response = await postForm('/token', {
        client_id: clientId,
        scopes: scopes.join(' '),
        device_code: deviceCode,
        grant_type: DEVICE_GRANT,
      });
      if (response.ok) {
        const record = recordFromTokenResponse(clientId, await response.json(), askedAt);
        return { state: 'authorized', record };
      }
      // The outcome is told by the words of the message, so they are compared in lower case. The
      // order counts: a text that holds two of these words gets the state that is tested first.
      const detail = (await readIdErrorMessage(response)).toLowerCase();
      if (detail.includes('pending')) return { state: 'pending' };
      if (detail.includes('slow')) return { state: 'slow_down' };
      if (detail.includes('denied')) return { state: 'denied' };
      if (detail.includes('invalid device code') || detail.includes('expired')) return { state: 'expired' };
      const message = `Twitch device token poll failed: ${detail}`;
      // A server error stays a plain Error, which the sign-in treats like a network failure and
      // polls again. Any other unexpected answer is a refusal and ends the sign-in.
      throw response.status >= 500 ? new Error(message) : new IdentityRefusal(message);
    },

    /** Twitch accepts each refresh token once: the caller must store the new record. */
    async refreshTokenRecord(record: TwitchTokenRecord): Promise<TwitchTokenRecord> {
      const askedAt = now();
      const response = await postForm('/token', {
        client_id: record.clientId,
        grant_type: 'refresh_token',
        refresh_token: record.refreshToken,
      });
      if (!response.ok) {
        const detail = await readIdErrorMessage(response);
        throw new ConnectFailure(
          `Twitch session expired (${detail}) — reconnect your Twitch account`,
          LIVE_FAILURES.twitchSignInAgain,
        );
      }
      const renewed = recordFromTokenResponse(record.clientId, await response.json(), askedAt);
      // The token answer doesn't say whose it is, and the account stays the same, so its id and
      // login are carried over from the old record.
      return { ...renewed, userId: record.userId, login: record.login };
    },

    // Rejects with a plain Error for any refusal, not with an IdentityRefusal.
    async validateToken(accessToken: string): Promise<{ userId: string; login: string; scopes: string[] }> {
      const response = await ask(`${identityUrl}/oauth2/validate`, {
        headers: { authorization: `OAuth ${accessToken}` },
        signal: AbortSignal.timeout(TIMEOUT_MS),
      });
      if (!response.ok)
        throw new Error(`Twitch token validation failed: ${await readIdErrorMessage(response)}`);
      const { user_id: userId, login, scopes = [] } = await response.json();
      return { userId, login, scopes };
    },
  };
}

export type TwitchIdentity = ReturnType<typeof createTwitchIdentity>;
