/*
 * Breaks off a live at different moments and checks that no session stays open on the service. The
 * first test slows down a step of going live, disconnects in its middle and then goes live again;
 * the second lets the platform end the stream.
 */
import { expect, test } from 'vitest';
import { until } from '../harness/app.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';

test.each([
  ['the rules load', 'GET', /^\/api\/user-trigger-mappings/],
  ['the session starts', 'POST', /\/sessions\/start$/],
  ['the relay gives its ticket', 'POST', /\/live-relay-ticket$/],
  ['the session is marked active', 'PATCH', /\/status$/],
])('ending the live while %s leaves nothing open', async (_, method, path) => {
  const { ask, control, goLive, screen } = await liveDesk();
  // Slows all calls with this method, so the two POST rows share a delay and differ in the call
  // that is waited for.
  const lift = control.fault(`${method} /api/*`, { delayMs: 1500 });
  // Left pending, since the disconnect has to come before it settles.
  const going = goLive(GAME);
  await until('the slow call', () =>
    control.requests.some((request) => request.method === method && path.test(request.path)),
  );
  await ask('disconnectFromLive');
  // The broken-off attempt must settle with an error, not hang or report success.
  expect(await going).toMatchObject({ ok: false, code: 'CONNECT_ERROR' });
  lift();

  // The next go-live works at once, and is the only session that is open.
  expect(await goLive(GAME)).toMatchObject({ ok: true });
  await until('one open session', () => control.openSessions.length === 1);
  await screen.press('End LIVE');
  await until('no open session', () => control.openSessions.length === 0);
  await screen.sees("You're not live yet");
});

test('a session that the platform has ended is closed on the service too', async () => {
  const { control, goLive, screen } = await liveDesk();
  await goLive(GAME);
  control.relay.end({ message: 'The stream has ended', retryable: false });
  await screen.sees("You're not live yet");
  // The page may change before the service has closed the session, so this is awaited separately.
  await until('no open session', () => control.openSessions.length === 0);
});
