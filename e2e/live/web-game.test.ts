/*
 * Runs a live session against a local HTTP game whose replies are held back, so that requests pile
 * up. One gift sets off more commands than the game is sent at once; the stream then ends, and a
 * test command is sent before any reply is given. The list of paths the server has seen shows what
 * got through.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { completeMapping } from '#local-service/rules.ts';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-marble-machine';

/** A game with a server of its own, which answers when the test says so. */
async function slowGame() {
  const seen: string[] = [];
  let answer = () => {};
  const free = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const server = createServer(async ({ url = '' }, response) => {
    seen.push(url);
    // All requests wait on this one promise: they hang until `answer` is called, and later ones
    // are answered at once.
    await free;
    response.end();
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  onTestFinished(() => {
    server.close();
    server.closeAllConnections();
  });
  return { seen, answer, origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}

test('after the end of the stream no gift that still waited reaches a slow web game, but a test does', async () => {
  const { seen, answer, origin } = await slowGame();
  const { ask, control, goLive } = await liveDesk({
    prepare({ control }) {
      const drop = { id: 'drop', code: 'drop', gameId: GAME, enabled: true, webhookUrl: `${origin}/drop` };
      control.fault(`GET /api/games/${GAME}/commands`, { data: { commands: [drop] } });
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.mappings = Array.from({ length: 10 }, (_, n) =>
          completeMapping({
            id: `drop-${n}`,
            gameId: GAME,
            enabled: true,
            platform: 'tiktok',
            trigger: 'gift',
            giftId: 'tiktok-rose',
            commandId: 'drop',
          }),
        );
      });
    },
  });
  await goLive(GAME);
  control.relay.gift('Rose');
  await until('as many gifts as the game gets at once', () => seen.length === 6);
  await ask('disconnectFromLive');
  // Not awaited here, since no reply can come before `answer()` below; awaiting it would hang the
  // test.
  const tried = ask('sendGameCommand', {
    gameId: GAME,
    engine: 'http_webhook',
    command: 'drop',
    webhookUrl: `${origin}/test`,
  });
  answer();
  expect(await tried).toMatchObject({ ok: true });
  // One Rose matches all ten mappings and six requests were out, so four still waited; none of
  // those may stand before `/test`.
  expect(seen).toEqual([...Array(6).fill('/drop'), '/test']);
});
