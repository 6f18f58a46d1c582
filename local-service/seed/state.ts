import { hashPassword } from '../accounts.ts';
import type { State } from '../store.ts';

/** The log-in that a new streamer is given. */
export const SEEDED_LOGIN = { email: 'mira@example.com', password: 'practice-stream' };

export async function seedState(now: number): Promise<State> {
  return {
    accounts: [
      {
        password: await hashPassword(SEEDED_LOGIN.password),
        user: {
          id: 'user-mira',
          email: SEEDED_LOGIN.email,
          emailVerifiedAt: new Date(now).toISOString(),
          role: 'user',
          roles: ['user'],
        },
        liveIdentities: [{ platform: 'tiktok', handle: 'mira.plays' }],
        giftSettings: {
          enabled: true,
          needsSetup: false,
          marketCode: 'US',
          availableMarkets: [{ code: 'US', name: 'United States' }],
          catalogVersion: '1',
        },
        giftCatalogChanges: null,
      },
    ],
    signIns: [],
  };
}
