import { expect, test } from 'vitest';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import type { McServerManager, StoredServerConfig } from '../minecraft/server-manager.ts';
import { missingServerManager } from '../minecraft/server-manager.ts';
import { minecraftChannels } from './minecraft.ts';

const config = {
  serverDir: '/servers/skyfall',
  serverJar: 'paper.jar',
  rconPassword: 'hush',
} as StoredServerConfig;
type State = Awaited<ReturnType<McServerManager['getServerState']>>;
const game = (engineConfig: CatalogGame['engineConfig']) =>
  ({ id: 'g1', name: 'Skyfall', engine: 'minecraft', engineConfig }) as CatalogGame;

const channels = (servers: Partial<McServerManager>, found: CatalogGame | null = null) =>
  minecraftChannels({
    catalogue: { getCatalogGame: async () => found },
    servers: Object.assign(servers, { setSetupProgressListener: () => {} }) as McServerManager,
    push: () => {},
  });

test("never tells the interface a server's password", async () => {
  const { MC_GET_SERVER_STATE, MC_ACCEPT_EULA } = channels({
    getServerState: async () => ({ ok: true, data: { status: 'running', config } }) as State,
    acceptEula: async () => ok(config),
  });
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
  ['NOT_AVAILABLE', game({ engine: 'minecraft', hosting: 'local', serverVersion: '1.21' })],
])('answers %s to a setup without what it needs', async (code, found) => {
  const { MC_GET_SETUP_PLAN } = channels(missingServerManager, found);
  expect(await MC_GET_SETUP_PLAN('g1')).toMatchObject({ ok: false, code });
});
