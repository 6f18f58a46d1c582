/*
 * Answers the page's requests about the account. Signing in and feature flags are left to their
 * own modules, while password and live-profile requests are posted to the service and their
 * answers go through confirmed or withMembers.
 */
import type { accountRows } from '#shared/channels/account.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { FeatureFlags } from '../account/feature-flags.ts';
import type { SignIn } from '../account/sign-in.ts';
import type { DeepLinks } from '../app/deep-links.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed, withMembers } from '../service/with-members.ts';

interface Operations {
  service: Pick<ServiceClient, 'post'>;
  signIn: Pick<SignIn, 'signUp' | 'login' | 'logout' | 'getMe'>;
  flags: Pick<FeatureFlags, 'getRendererFlagSnapshot'>;
  deepLinks: Pick<DeepLinks, 'setPageListens'>;
}

/**
 * Several methods of signIn and flags are passed on without their object, so they have to work
 * without "this".
 */
export const accountChannels = ({
  service,
  signIn,
  flags,
  deepLinks,
}: Operations): HandlersOf<typeof accountRows> => ({
  AUTH_SIGNUP: signIn.signUp,
  AUTH_LOGIN: signIn.login,
  AUTH_LOGOUT: signIn.logout,
  // The page is marked as listening before getMe is called, so this holds even if nobody is signed
  // in or the request fails.
  AUTH_GET_ME() {
    // The page asks for the account once it has bound what is pushed to it.
    deepLinks.setPageListens(true);
    return signIn.getMe();
  },
  AUTH_FORGOT_PASSWORD: async (input) => confirmed(await service.post('/api/auth/forgot-password', input)),
  AUTH_CHANGE_PASSWORD: async (input) => confirmed(await service.post('/api/auth/change-password', input)),
  AUTH_RESET_PASSWORD: async (input) => confirmed(await service.post('/api/auth/reset-password', input)),
  SET_LIVE_HANDLE: async (identity) =>
    withMembers(['identity'], await service.post('/api/me/live-handle', identity)),
  GET_LIVE_AVATAR: async () =>
    withMembers(['avatarUrl'], await service.post('/api/me/live-avatar/refresh', {})),
  FEATURE_FLAGS_GET: flags.getRendererFlagSnapshot,
});
