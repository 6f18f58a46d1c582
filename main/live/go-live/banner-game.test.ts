/*
 * Runs the banner updater against a fake service and a virtual clock through one session: the
 * first push, a correction after a change from elsewhere, and silence once no game is live.
 */
import { expect, test } from 'vitest';
import { MINUTE_MS } from '#shared/clock.ts';
import { ok } from '#shared/result.ts';
import { virtualClock } from '#shared/testing/virtual-clock.ts';
import { createBannerGame } from './banner-game.ts';

test('a banner that is moved elsewhere comes back to the live game, until the session ends', async () => {
  const clock = virtualClock();
  const manager: { activeGameId: string | null } = { activeGameId: 'isles' };
  const banner = { id: 'banner', activeGameId: 'mire' };
  const sent: string[] = [];
  let reads = 0;
  const tell = createBannerGame({
    service: {
      async get() {
        reads++;
        // A copy, so later changes to the banner can't reach into an answer already given.
        return ok({ bannerOverlay: { ...banner } }) as never;
      },
      async post(_path, body) {
        const { gameId } = body as { gameId: string };
        sent.push(gameId);
        banner.activeGameId = gameId;
        return ok({}) as never;
      },
    },
    manager,
    clock,
    log() {},
  });
  tell('connect');
  await clock.advance(5 * MINUTE_MS);
  // The checks in these five minutes found the banner on 'isles' and posted nothing.
  expect(sent).toEqual(['isles']);

  banner.activeGameId = 'mire';
  await clock.advance(MINUTE_MS);
  expect(sent).toEqual(['isles', 'isles']);

  manager.activeGameId = null;
  banner.activeGameId = 'mire';
  const readsWhileLive = reads;
  await clock.advance(10 * MINUTE_MS);
  // The check still pending finds no game, so it neither reads nor plans another.
  expect([reads, banner.activeGameId]).toEqual([readsWhileLive, 'mire']);
});
