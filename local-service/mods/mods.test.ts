/*
 * Tests the practice mods over real HTTP on their own ports, while a virtual clock decides what
 * time they see. startGame starts the service and returns the helpers; initialise hands the mod
 * its token and returns a function that signs commands. Before initialise the mod takes unsigned
 * commands, afterwards only signed ones, so the order of these calls matters in each test.
 */
import { createHmac } from 'node:crypto';
import { expect, test } from 'vitest';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { startForTest } from '../testing/start.ts';

const GAME = 'game-skyward-isles';

async function startGame() {
  const clock = virtualClock();
  const { service, call } = await startForTest({ clock });
  const { games } = (await call('GET /games')).data;
  const portOf = (id: string) => games.find((game: { id: string }) => game.id === id).engineConfig.port;

  // A body makes it a POST, and without one it is a GET. The default port is looked up at each
  // call.
  async function send(path: string, body?: string, port = portOf(GAME)) {
    const init = { method: body === undefined ? 'GET' : 'POST', body };
    const response = await fetch(`http://127.0.0.1:${port}/api${path}`, init);
    const text = await response.text();
    // An empty answer stays an empty string, since JSON.parse would throw on it.
    return { status: response.status, body: text && JSON.parse(text) };
  }
  async function initialise() {
    const { modToken, actionMap } = (await call(`POST /games/${GAME}/mod-init`, {})).data;
    await send('/init', JSON.stringify({ token: modToken, actionMap, replayWindowMs: 30_000 }));
    const idOf = (code: string) =>
      actionMap.find((action: { commandCode: string }) => action.commandCode === code).actionId;
    /** The body of a signed command, written as its sender would. */
    return (code: string, params: string, { ts = clock.now(), token = modToken } = {}) => {
      const actionId = idOf(code);
      const sig = createHmac('sha256', token).update(`${actionId}.${ts}.${params}`).digest('hex');
      // The params go in as the very text that was signed; stringifying them anew could give other
      // characters and spoil the signature.
      return `{"actionId":"${actionId}","params":${params},"ts":${ts},"sig":"${sig}"}`;
    };
  }
  return { clock, control: service.control, mod: service.control.mod(GAME), portOf, send, initialise };
}

test('a mod with a token takes only commands that are signed, by its key and now', async () => {
  const { clock, mod, send, initialise } = await startGame();
  expect(await send('/command', '{"command":"fog"}')).toMatchObject({ status: 200, body: { success: true } });
  const sign = await initialise();
  // In turn: no signature at all, a signature by another key, params changed after signing, and a
  // timestamp 1 ms older than the window of 30,000 ms.
  const refused = [
    ['{"command":"fog"}', 'Missing required fields'],
    [sign('fog', '{}', { token: 'another' }), 'Invalid signature'],
    [sign('fog', '{}').replace('"params":{}', '"params":{"duration":"300"}'), 'Invalid signature'],
    [sign('fog', '{}', { ts: clock.now() - 30_001 }), 'Invalid signature'],
  ];
  for (const [body, message] of refused) {
    const answer = await send('/command', body);
    expect(answer.status).toBe(401);
    expect(answer.body.message).toMatch(new RegExp(`^${message}`));
  }
  // The one command is the unsigned fog from before the token was set; none of the refused ones
  // ran.
  expect(mod.commands).toHaveLength(1);
});

test('the signature covers the parameters as they were written', async () => {
  const { mod, send, initialise } = await startGame();
  const sign = await initialise();
  // Parsing and rewriting this would change it: the escape would become a plain ë, the space after
  // the comma would go, and the key "1" would move to the front. The quotes and braces inside the
  // string also test how the member's text is found.
  const params = '{"name":"Zo\\u00eb, \\"{ok}\\"", "1":"after the name"}';
  expect((await send('/command', sign('tame_friend', params))).status).toBe(200);
  expect(mod.commands).toMatchObject([{ code: 'tame_friend', params: { name: 'Zoë, "{ok}"' } }]);
});

test('commands run in their order, and once when an answer was lost', async () => {
  const { mod, send, initialise } = await startGame();
  const sign = await initialise();
  // The next post gets an empty answer although its command runs, as if the reply had been lost on
  // the way.
  mod.fail('empty', 1);
  const lost = sign('fog', '{"__kvrDispatchId":"first"}');
  expect((await send('/command', lost)).body).toBe('');
  // The same body again, with the same dispatch id, is answered with success but not run a second
  // time, so fog is listed once below.
  expect((await send('/command', lost)).body).toMatchObject({ success: true });
  await send('/command', sign('storm', '{"__kvrDispatchId":"second"}'));
  expect(mod.commands.map((command) => command.code)).toEqual(['fog', 'storm']);
  expect((await send('/health')).body.dispatcher.recentDispatchIds).toEqual(['first', 'second']);
});

test('a restart closes the port for a moment and forgets the token', async () => {
  const { clock, mod, send, initialise } = await startGame();
  const sign = await initialise();
  // Not awaited yet: the restart can't finish until the virtual clock moves.
  const restarted = mod.restart();
  const answers = () => send('/health').then(Boolean, () => false);
  // Asks until the connection fails, which shows that the port has closed. The 300 ms wait begins
  // only after that, so advancing the clock sooner could miss it.
  while (await answers());
  await clock.advance(300);
  await restarted;
  // Even a correctly signed command is refused now, because the closing made the mod forget its
  // token.
  expect((await send('/command', sign('fog', '{}'))).body.message).toMatch(/^HMAC not initialized/);
});

test('games that share a port run in turn', async () => {
  const { control, portOf, send } = await startGame();
  // The shared port is what the rest of the test rests on; the third game shows that not all of
  // them have the same one.
  expect(portOf('game-moss-and-mire')).toBe(portOf(GAME));
  expect(portOf('game-shelves-and-sorcery')).not.toBe(portOf(GAME));
  expect((await send('/health')).body.gameSlug).toBe('skyward-isles');
  // Starting the second game closes the first, so the same address now answers with another slug.
  await control.mod('game-moss-and-mire').start();
  expect((await send('/health')).body.gameSlug).toBe('moss-and-mire');
});
