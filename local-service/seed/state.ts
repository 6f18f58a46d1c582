import type { TriggerMapping } from '#shared/trigger-mapping.ts';
import { hashPassword } from '../accounts.ts';
import { completeMapping } from '../mappings.ts';
import { noRecords } from '../records.ts';

import type { State } from '../store.ts';
import { RULE_SEEDS } from './rules.ts';

/** The log-in that a new streamer is given. */
export const SEEDED_LOGIN = { email: 'mira@example.com', password: 'practice-stream' };

const seededMappings = (): TriggerMapping[] =>
  Object.entries(RULE_SEEDS).flatMap(([slug, rules]) =>
    rules.map(({ command, params, ...rule }, index) =>
      completeMapping({
        ...rule,
        id: `rule-${slug}-${index + 1}`,
        gameId: `game-${slug}`,
        platform: 'tiktok',
        enabled: true,
        commandId: command && `${slug}.${command}`,
        commandParams: params && JSON.stringify(params),
      }),
    ),
  );

export async function seedState(now: number): Promise<State> {
  return {
    firstStart: now,
    accounts: [
      {
        ...noRecords(),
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
        userGames: Object.keys(RULE_SEEDS).map((slug) => ({ gameId: `game-${slug}` })),
        mappings: seededMappings(),
      },
    ],
    signIns: [],
  };
}
