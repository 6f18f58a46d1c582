import { expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { testServers } from '../minecraft/testing/test-servers.ts';
import { minecraftChannels } from './minecraft.ts';

const game = (engineConfig: CatalogGame['engineConfig']) =>
  ({ id: 'g1', name: 'Skyfall', engine: 'minecraft', engineConfig }) as CatalogGame;

async function channels(found: CatalogGame | null = null) {
  const { manager } = await testServers({ g1: { stack: 'v2', rconPassword: 'hush' } });
  return minecraftChannels({
    catalogue: { getCatalogGame: async () => found },
    servers: manager,
    push: () => {},
  });
}

test("never tells the interface a server's password", async () => {
  const { MC_GET_SERVER_STATE, MC_ACCEPT_EULA } = await channels();
  const answers = [await MC_GET_SERVER_STATE('g1'), await MC_ACCEPT_EULA('g1')];
  expect(answers).toMatchObject([
    { ok: true, data: { config: { serverJar: 'paper.jar' } } },
    { ok: true, data: { serverJar: 'paper.jar' } },
  ]);
  expect(JSON.stringify(answers)).not.toContain('hush');
});

test.each([
  ['NO_GAME', null],
  ['REMOTE_HOSTING', game({ engine: 'minecraft', hosting: 'remote', serverVersion: '1.21' })],
  ['NO_SERVER_VERSION', game({ engine: 'minecraft', hosting: 'local' })],
])('answers %s to a setup without what it needs', async (code, found) => {
  const { MC_GET_SETUP_PLAN } = await channels(found);
  expect(await MC_GET_SETUP_PLAN('g1')).toMatchObject({ ok: false, code });
});
