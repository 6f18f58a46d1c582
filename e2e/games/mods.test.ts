import { expect, test } from 'vitest';
import { startApp, until } from '../harness/app.ts';
import { luckyDesk } from '../harness/lucky-desk.ts';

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

test('a slow game gets its whole combo, and a prize beside it', async () => {
  const { control, goLive, onlyEntry } = await luckyDesk();
  const ran = (code: string) => control.mod(GAME).commands.filter((command) => command.code === code).length;
  await onlyEntry('wheel', GAME, 'tilt_island');
  await goLive(GAME);
  control.mod(GAME).fail('slow');
  control.relay.gift('Rose', { count: 8 });
  // By then the last ones have waited for longer than a command may that a game ignores.
  await until('half of the combo', () => control.mod(GAME).commands.length >= 5);
  control.relay.gift('Lucky Clover');
  await until('the prize', () => ran('tilt_island') === 1, 40_000);
  expect(ran('spawn_gulls')).toBe(8);
});
