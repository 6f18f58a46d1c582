/*
 * Declares the requests that start a Twitch sign-in, ask for its status and disconnect. Starting
 * answers with a user code, an address and an expiry; these rows hold no push, so progress is
 * learnt by asking.
 */
import type { TwitchAuthStatus } from '../live/twitch-account.ts';
import type { IpcResult } from '../result.ts';
import { answers, request } from './row.ts';

export const twitchAccountRows = {
  TWITCH_AUTH_START: request(
    'twitch-auth:start',
    'startTwitchAuth',
    [],
    answers<IpcResult<{ userCode: string; verificationUri: string; expiresIn: number }>>(),
  ),
  TWITCH_AUTH_STATUS: request(
    'twitch-auth:status',
    'getTwitchAuthStatus',
    [],
    answers<IpcResult<{ status: TwitchAuthStatus }>>(),
  ),
  TWITCH_AUTH_DISCONNECT: request(
    'twitch-auth:disconnect',
    'disconnectTwitchAuth',
    [],
    answers<IpcResult<{ success: true }>>(),
  ),
};
