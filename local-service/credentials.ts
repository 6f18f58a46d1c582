import { randomBytes, randomUUID } from 'node:crypto';
import type { ModCredentials } from '#shared/games/catalogue.ts';
import type { Catalogue } from './catalogue.ts';

/** What a game's mod is told to trust: new at each call, and kept nowhere. */
export const issueCredentials = (catalogue: Catalogue, gameId: string): ModCredentials => ({
  modToken: randomBytes(32).toString('hex'),
  actionMap: catalogue.commands(gameId).map(({ code }) => ({ commandCode: code, actionId: randomUUID() })),
});
