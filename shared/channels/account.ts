import { z } from 'zod';
import type { Account, AccountUser, LiveIdentity } from '../account/account.ts';
import { credentialsSchema, loginSchema } from '../account/account-schema.ts';
import type { RendererFlagSnapshot } from '../account/feature-flags.ts';
import { livePlatformSchema } from '../live/platform-schema.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

const user = answers<IpcResult<{ user: AccountUser }>>();
const done = answers<IpcResult<{ success: true }>>();

export const accountRows = {
  /** The account check that follows finds the new streamer signed in. */
  AUTH_SIGNUP: request('auth:signup', 'signUp', [credentialsSchema], user),
  AUTH_LOGIN: request('auth:login', 'login', [loginSchema], user),
  AUTH_LOGOUT: request('auth:logout', 'logout', [], done),
  AUTH_GET_ME: request('auth:get-me', 'getMe', [], answers<IpcResult<Account>>()),
  AUTH_SESSION_EXPIRED: push('auth:session-expired', 'onSessionExpired', 'all', answers<undefined>()),
  AUTH_FORGOT_PASSWORD: request(
    'auth:forgot-password',
    'forgotPassword',
    [z.object({ email: z.string() })],
    done,
  ),
  AUTH_CHANGE_PASSWORD: request(
    'auth:change-password',
    'changePassword',
    [z.object({ currentPassword: z.string(), newPassword: z.string() })],
    done,
  ),
  AUTH_RESET_PASSWORD: request(
    'auth:reset-password',
    'resetPassword',
    [z.object({ accessToken: z.string(), refreshToken: z.string(), newPassword: z.string() })],
    done,
  ),
  SET_LIVE_HANDLE: request(
    'auth:set-live-handle',
    'setLiveHandle',
    [z.object({ platform: livePlatformSchema, handle: z.string() })],
    answers<IpcResult<{ identity: LiveIdentity }>>(),
  ),
  GET_LIVE_AVATAR: request(
    'auth:get-live-avatar',
    'getLiveAvatar',
    [],
    answers<IpcResult<{ handle: string; avatarUrl: string | null }>>(),
  ),
  DEEP_LINK_RESET_PASSWORD: push(
    'deep-link:reset-password',
    'onResetPasswordDeepLink',
    'main',
    answers<{ accessToken: string; refreshToken: string }>(),
  ),
  /** Another account is being signed in. The next account check waits for it. */
  DEEP_LINK_IMPERSONATE: push('deep-link:impersonate', 'onImpersonateDeepLink', 'main', answers<undefined>()),
  FEATURE_FLAGS_GET: request('feature-flags:get', 'getFeatureFlags', [], answers<RendererFlagSnapshot>()),
  FEATURE_FLAGS_CHANGED: push(
    'feature-flags:changed',
    'onFeatureFlagsChanged',
    'all',
    answers<RendererFlagSnapshot>(),
  ),
};
