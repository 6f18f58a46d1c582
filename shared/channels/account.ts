import type { Account, AccountUser } from '../account.ts';
import { loginSchema } from '../account.ts';
import type { RendererFlagSnapshot } from '../feature-flags.ts';
import type { IpcResult } from '../result.ts';
import { answers, push, request } from './row.ts';

export const accountRows = {
  AUTH_LOGIN: request('auth:login', 'login', [loginSchema], answers<IpcResult<{ user: AccountUser }>>()),
  AUTH_LOGOUT: request('auth:logout', 'logout', [], answers<IpcResult<{ success: true }>>()),
  AUTH_GET_ME: request('auth:get-me', 'getMe', [], answers<IpcResult<Account>>()),
  AUTH_SESSION_EXPIRED: push('auth:session-expired', 'onSessionExpired', 'all', answers<undefined>()),
  DEEP_LINK_RESET_PASSWORD: push(
    'deep-link:reset-password',
    'onResetPasswordDeepLink',
    'main',
    answers<{ accessToken: string; refreshToken: string }>(),
  ),
  FEATURE_FLAGS_GET: request('feature-flags:get', 'getFeatureFlags', [], answers<RendererFlagSnapshot>()),
  FEATURE_FLAGS_CHANGED: push(
    'feature-flags:changed',
    'onFeatureFlagsChanged',
    'all',
    answers<RendererFlagSnapshot>(),
  ),
};
