import type { accountRows } from '#shared/channels/account.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { FeatureFlags } from '../account/feature-flags.ts';
import type { SignIn } from '../account/sign-in.ts';

interface Operations {
  signIn: SignIn;
  flags: FeatureFlags;
}

export const accountChannels = ({ signIn, flags }: Operations): HandlersOf<typeof accountRows> => ({
  AUTH_LOGIN: (input) => signIn.login(input),
  AUTH_LOGOUT: () => signIn.logout(),
  AUTH_GET_ME: () => signIn.getMe(),
  FEATURE_FLAGS_GET: () => flags.getRendererFlagSnapshot(),
});
