/*
 * Ends a live session while one of its start-up requests is still held back, then checks that a
 * second start works and that no session stays open. Each table row names the request to slow
 * down.
 */
import { test } from 'vitest';
import { startApp, until } from './app.ts';

test.each([
  ['the rules load', 'GET /api/user-trigger-mappings'],
  ['the session starts', 'POST /api/sessions/start'],
  ['the relay gives its ticket', 'POST /api/sessions/*/live-relay-ticket'],
  ['the session is marked active', 'PATCH /api/sessions/*'],
])('ending the live while %s leaves nothing open', async (_, call) => {
  const { control, screen } = await startApp();
  await screen.logIn();
  const lift = control.fault(call, { delayMs: 1500 });
  await screen.press('Go LIVE');
  const path = call.split(' ')[1]?.split('*')[0] ?? '';
  await until('the slow call', () => control.requests.some((request) => request.path.startsWith(path)));
  await screen.press('End LIVE');
  await screen.sees('Ready to go live');
  lift();

  // The next go-live works at once, and is the only session that is open.
  await screen.press('Go LIVE');
  await screen.sees('Mod connected');
  await until('one open session', () => control.openSessions.length === 1);
  await screen.press('End LIVE');
  await until('no open session', () => control.openSessions.length === 0);
  await screen.sees('Ready to go live');
});
