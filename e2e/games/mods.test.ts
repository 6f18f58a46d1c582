import { expect, test } from 'vitest';
import { startApp, until } from '../harness/app.ts';

const GAME = 'game-skyward-isles';

test('the page of the live game, opened while the service is out of order, disarms nothing', async () => {
  const { control, screen } = await startApp({ signedIn: true });
  await screen.press('Go LIVE');
  await screen.modConnected();
  control.fault('GET /api/games*', { code: 'DB_ERROR' });
  control.fault('POST /api/games/*/mod-init', { code: 'DB_ERROR' });
  const opened = await screen.page.evaluate((gameId) => window.api.gameModInit({ gameId }), GAME);
  expect(opened).toMatchObject({ ok: false, code: 'DB_ERROR' });

  // A mod that has a token runs only what is signed with it.
  control.relay.gift('Rose');
  await until('the gift in the game', () => control.mod(GAME).commands.length > 0);
});
