/*
 * Has the service answer with success but with nothing useful inside, and checks that the
 * application reports a failure instead of working with the gaps. Each of the three empty shapes
 * first spoils the start of a stream, one route at a time, and then every request at once.
 */
import { expect, test } from 'vitest';
import { wideDesk } from '../harness/signed-in-app.ts';

const GAME = 'game-skyward-isles';

test.each([[{}], [[]], [null]])('a success that holds only %j is never taken for one', async (data) => {
  const { control, screen, ask, goLive } = await wideDesk();
  for (const route of [
    'GET /api/user-trigger-mappings*',
    'GET /api/games/*/commands',
    'POST /api/sessions/start',
  ]) {
    const lift = control.fault(route, { data });
    // The route is passed as the message, so a failure names the one at fault.
    expect(await goLive(GAME), route).toMatchObject({ ok: false });
    // Lifted before the next round, so that just one route is broken at a time.
    lift();
  }
  expect(await goLive(GAME)).toMatchObject({ ok: true });

  const lift = control.fault('/api/*', { data });
  const answers = await Promise.all([
    ask('getMe'),
    ask('getAppStatus'),
    ask('getGames'),
    ask('getUserGames'),
    ask('getGifts', 'tiktok'),
    ask('getNews'),
    ask('getTickets'),
    ask('getTicketUnread'),
    ask('getBannerOverlay'),
    ask('getOverlaySettings'),
    ask('getWebhookProfiles'),
    ask('getTriggerMappings', GAME),
    ask('updateTriggerMapping', { id: 'any' }),
    ask('deleteTriggerMapping', 'any'),
    ask('removeUserGame', GAME),
    ask('sendGameCommand', { gameId: 'game-tower-of-obstacles', engine: 'roblox', command: 'any' }),
    ask('sendGameCommand', { gameId: 'game-block-party', engine: 'minecraft', command: 'any' }),
  ]);
  // The expected list is built from the answers only to get the same length; every one must carry
  // the same code.
  expect(answers).toMatchObject(answers.map(() => ({ ok: false, code: 'SERVER_ERROR' })));
  lift();

  control.fault('GET /api/app-status', { data });
  await screen.page.reload();
  // The stream started above has to outlast a reload, even though the status answer is still
  // empty.
  await screen.sees('End LIVE');
});
