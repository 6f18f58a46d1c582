import { z } from 'zod';
import { loginSchema } from '#shared/account.ts';
import { endSignIn, openSignIn, passwordMatches, sameEmail } from '../accounts.ts';
import { refuse } from '../errors.ts';
import { open, signedIn } from './route.ts';

const WRONG_PASSWORDS = { limit: 10, windowMs: 15 * 60_000 };

export const accountRoutes = [
  open('POST /auth/login', loginSchema, async ({ service, body, setToken }) => {
    const tries = service.limiter(`login:${body.email.trim().toLowerCase()}`, WRONG_PASSWORDS);
    tries.check();
    const account = service.store.state.accounts.find(sameEmail(body.email));
    if (!account || !(await passwordMatches(body.password, account.password))) {
      tries.count();
      return refuse('INVALID_CREDENTIALS', 'Invalid email or password.');
    }
    const remember = body.rememberMe === true;
    setToken(
      openSignIn(service.store, account, service.clock.now(), remember),
      remember ? 30 * 86_400 : 86_400,
    );
    return { user: account.user };
  }),

  open('POST /auth/logout', null, ({ service, token, setToken }) => {
    if (token) endSignIn(service.store, token);
    setToken(null);
  }),

  signedIn('GET /me', null, ({ account }) => {
    const { user, liveIdentities, giftSettings, giftCatalogChanges } = account;
    return { user, liveIdentities, giftSettings, giftCatalogChanges };
  }),

  signedIn('GET /feature-flags', null, ({ service, account }) => service.flags.of(account)),
  signedIn('POST /presence/disconnect', z.object({ reason: z.enum(['logout', 'app_quit']) }), () => {}),
];
