import type { Account, AccountUser } from '#shared/account.ts';
import type { Clock } from '#shared/clock.ts';
import { realClock, wait } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import type { Catalogue } from '../app/catalogue.ts';
import type { ServiceClient } from '../app/service-client.ts';
import type { FeatureFlags } from './feature-flags.ts';

const ME_TIMEOUT_MS = 10_000;
const GET_ME_CONFIRM_DELAY_MS = 5000;

/** What begins and ends with a sign-in besides the flags and the catalogue. */
export interface SignInCompanions {
  /** Whom the session log speaks of. */
  setLogUser(userId: string | null): void;
  pushSessionExpired(): void;
}

interface Dependencies {
  service: ServiceClient;
  catalogue: Pick<Catalogue, 'setCatalogUser' | 'invalidateCatalogCache'>;
  flags: FeatureFlags;
  companions: SignInCompanions;
  clock?: Clock;
  log: Log;
}

type LoginInput = { email: string; password: string; rememberMe?: boolean };

/** Who is signed in, and all that belongs to them. */
export function createSignIn({
  service,
  catalogue,
  flags,
  companions,
  clock = realClock,
  log,
}: Dependencies) {
  let signedIn = false;

  async function begin(userId: string): Promise<void> {
    companions.setLogUser(userId);
    flags.setFeatureFlagUser(userId);
    catalogue.setCatalogUser(userId);
    signedIn = true;
    // Whatever this comes to, the streamer is signed in.
    await flags.loadFeatureFlags();
  }

  function end(): void {
    signedIn = false;
    companions.setLogUser(null);
    flags.clearFeatureFlags();
    catalogue.setCatalogUser(null);
    catalogue.invalidateCatalogCache();
  }

  /** One refusal may be a hiccup of the service; with a cookie at hand it has to say it twice. */
  async function loadMeConfirmingUnauthorized(): Promise<ApiResult<Account>> {
    const ask = () => service.get<Account>('/api/me', { timeoutMs: ME_TIMEOUT_MS });
    const first = await ask();
    if (first.ok || first.code !== 'UNAUTHORIZED' || !(await service.hasSessionCookie())) return first;
    const { requestId } = first;
    log('warn', 'getMe unauthorized with a session cookie; confirming once', { requestId });
    await wait(clock, GET_ME_CONFIRM_DELAY_MS);
    const second = await ask();
    if (!second.ok && second.code === 'UNAUTHORIZED') await service.clearSessionCookie();
    return second;
  }

  return {
    async login(input: LoginInput): Promise<ApiResult<{ user: AccountUser }>> {
      const answer = await service.post<{ user: AccountUser }>('/api/auth/login', input);
      if (answer.ok) {
        catalogue.invalidateCatalogCache();
        await begin(answer.data.user.id);
      }
      return answer;
    },

    async getMe(): Promise<ApiResult<Account>> {
      const answer = await loadMeConfirmingUnauthorized();
      if (answer.ok) await begin(answer.data.user.id);
      else if (answer.code === 'UNAUTHORIZED' && signedIn) {
        end();
        await service.clearSessionCookie();
        log('warn', 'session expired; showing sign-in', { source: 'get-me' });
        companions.pushSessionExpired();
      }
      return answer;
    },

    async logout(): Promise<ApiResult<{ success: true }>> {
      end();
      await service.post('/api/presence/disconnect', { reason: 'logout' });
      const answer = await service.post<{ success: true }>('/api/auth/logout', {});
      // Also when the service couldn't be told: the next start may not be signed in.
      await service.clearSessionCookie();
      return answer;
    },
  };
}

export type SignIn = ReturnType<typeof createSignIn>;
