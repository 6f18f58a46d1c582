import type { accountRows } from '#shared/channels/account.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { FeatureFlags } from '../account/feature-flags.ts';
import type { SignIn } from '../account/sign-in.ts';
import type { DeepLinks } from '../app/deep-links.ts';

interface Operations {
  signIn: SignIn;
  flags: FeatureFlags;
  deepLinks: Pick<DeepLinks, 'setPageListens'>;
}

export const accountChannels = ({
  signIn,
  flags,
  deepLinks,
}: Operations): HandlersOf<typeof accountRows> => ({
  AUTH_LOGIN: (input) => signIn.login(input),
  AUTH_LOGOUT: () => signIn.logout(),
  AUTH_GET_ME() {
    // The page asks for the account once it has bound what is pushed to it.
    deepLinks.setPageListens(true);
    return signIn.getMe();
  },
  FEATURE_FLAGS_GET: () => flags.getRendererFlagSnapshot(),
});
