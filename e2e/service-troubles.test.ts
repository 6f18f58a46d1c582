/*
 * Breaks the local service while the whole app runs, waits for the words on the screen, then mends
 * it and presses "Try again" to see the app recover.
 */
import { test } from 'vitest';
import { startApp } from './app.ts';

test('the log-in says what is wrong with the service, and goes on when it is back', async () => {
  const { control, screen } = await startApp();
  await screen.sees('Welcome back');
  await control.offline(true);
  await screen.logIn();
  await screen.sees('You’re offline.');
  await control.offline(false);
  // Set before the press, so that the retry gets through to the service and still fails, with a
  // different message.
  const lift = control.fault('POST /api/auth/login', { body: 'html' });
  await screen.press('Try again');
  await screen.sees('Something went wrong on our side.');
  lift();
  await screen.press('Try again');
  await screen.sees('Skyward Isles');
});

test('a signed-in streamer finds their page again after an outage at the start', async () => {
  const { control, screen, quit, reopen } = await startApp();
  await screen.logIn();
  await screen.sees('Skyward Isles');
  // Quitting first makes the start itself meet the outage. No second log-in follows, so the
  // session must have survived.
  await quit();
  await control.offline(true);
  const again = await reopen();
  await again.sees('We can’t reach Kelvori.');
  await control.offline(false);
  await again.press('Try again');
  await again.sees('Skyward Isles');
});
