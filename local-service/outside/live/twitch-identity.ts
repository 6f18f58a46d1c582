/*
 * Signs a user in by the device flow, entirely in memory and on the given clock. `device` opens a
 * request, `decide` plays the user's choice, and `token`, which the client calls repeatedly,
 * trades an approved request for tokens through `issue`. A refresh token leads through `renew` to
 * a new pair. `tokenOf` is the one check of an access token, and `validate` builds on it.
 */
import { randomBytes } from 'node:crypto';
import type { Clock } from '#shared/clock.ts';

export interface TwitchUser {
  id: string;
  login: string;
  display_name: string;
}

interface Answer {
  status: number;
  body: object;
}
const refused = (status: number, message: string): Answer => ({ status, body: { status, message } });

interface Device {
  userCode: string;
  clientId: string;
  scopes: string[];
  expiresAt: number;
  decision: 'open' | 'approved' | 'denied';
}
interface Token {
  clientId: string;
  scopes: string[];
  expiresAt: number;
}

const DEVICE_SECONDS = 1800;
/**
 * Each byte gives two hex digits: 4 bytes make a code of 8 characters, the default 15 make 30.
 */
const newCode = (bytes = 15) => randomBytes(bytes).toString('hex');

/** Signs the one streamer in who lives here. */
export class TwitchIdentityService {
  /** How long the next tokens last. */
  tokenSeconds = 14_400;
  private readonly devices = new Map<string, Device>();
  private readonly tokens = new Map<string, Token>();
  /** Each is good for one renewal. */
  private readonly refreshTokens = new Map<string, Token>();

  constructor(
    private readonly clock: Clock,
    private readonly user: TwitchUser,
    private readonly origin: () => string,
  ) {}

  /** What the streamer does in the browser: with the newest code, or with a given one. */
  decide(decision: 'approved' | 'denied', userCode?: string): boolean {
    // Requests that were already decided are left out, so a decision can't be changed later.
    const open = [...this.devices.values()].filter((device) => device.decision === 'open');
    // The Map keeps the order of insertion, so the last open device is the newest. An empty code
    // counts as none given.
    const device = userCode ? open.find((candidate) => candidate.userCode === userCode) : open.at(-1);
    if (device) device.decision = decision;
    return device !== undefined;
  }

  issue(clientId: string, scopes: string[]) {
    // The lifetime is read here, so changing `tokenSeconds` doesn't affect tokens already issued.
    const token = { clientId, scopes, expiresAt: this.clock.now() + this.tokenSeconds * 1000 };
    const answer = { access_token: newCode(), refresh_token: newCode(25) };
    this.tokens.set(answer.access_token, token);
    // Both maps hold the same object, but its expiry limits only the access token: `renew` doesn't
    // look at it, so renewal still works afterwards.
    this.refreshTokens.set(answer.refresh_token, token);
    return { ...answer, expires_in: this.tokenSeconds, scope: scopes, token_type: 'bearer' };
  }

  /** The streamer has disconnected the application on Twitch's own page. */
  forget(): void {
    // Pending device requests stay, and an approved one can still be traded for tokens.
    this.tokens.clear();
    this.refreshTokens.clear();
  }

  tokenOf(authorization = ''): Token | null {
    // The prefix may be either word or absent; the token itself must match exactly.
    const token = this.tokens.get(authorization.replace(/^(Bearer|OAuth) /, ''));
    // A token is already invalid at the very millisecond it expires.
    return token && token.expiresAt > this.clock.now() ? token : null;
  }

  device(form: URLSearchParams): Answer {
    const clientId = form.get('client_id');
    if (!clientId) return refused(400, 'missing client id');
    const userCode = newCode(4).toUpperCase();
    const deviceCode = newCode(20);
    // Kept under the device code, which the client sends back; the user code is found by
    // searching.
    this.devices.set(deviceCode, {
      userCode,
      clientId,
      scopes: (form.get('scopes') ?? '').split(' ').filter(Boolean),
      expiresAt: this.clock.now() + DEVICE_SECONDS * 1000,
      decision: 'open',
    });
    const body = {
      device_code: deviceCode,
      expires_in: DEVICE_SECONDS,
      interval: 5,
      user_code: userCode,
      verification_uri: `${this.origin()}/activate?device-code=${userCode}`,
    };
    return { status: 200, body };
  }

  token(form: URLSearchParams): Answer {
    if (form.get('grant_type') === 'refresh_token') return this.renew(form.get('refresh_token') ?? '');
    const code = form.get('device_code') ?? '';
    const device = this.devices.get(code);
    // An unknown code, a used one and an expired one get the same answer.
    if (!device || device.expiresAt <= this.clock.now()) return refused(400, 'invalid device code');
    // The request stays in place, so the client can ask again until there is a decision.
    if (device.decision === 'open') return refused(400, 'authorization_pending');
    // Removed before either outcome, so a decided code gets its result once and is invalid from
    // then on.
    this.devices.delete(code);
    if (device.decision === 'denied') return refused(400, 'access_denied');
    return { status: 200, body: this.issue(device.clientId, device.scopes) };
  }

  validate(authorization?: string): Answer {
    const token = this.tokenOf(authorization);
    if (!token) return refused(401, 'invalid access token');
    // Remaining time is rounded down to whole seconds: 1500 ms left gives 1.
    const body = {
      client_id: token.clientId,
      login: this.user.login,
      scopes: token.scopes,
      user_id: this.user.id,
      expires_in: Math.floor((token.expiresAt - this.clock.now()) / 1000),
    };
    return { status: 200, body };
  }

  private renew(refreshToken: string): Answer {
    const token = this.refreshTokens.get(refreshToken);
    if (!token) {
      return { status: 400, body: { error: 'Bad Request', status: 400, message: 'Invalid refresh token' } };
    }
    // Deleted before the new pair is issued, so a second use fails. The earlier access token stays
    // valid until it expires.
    this.refreshTokens.delete(refreshToken);
    return { status: 200, body: this.issue(token.clientId, token.scopes) };
  }
}
