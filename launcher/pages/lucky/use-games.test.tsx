// @vitest-environment happy-dom
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { liveOpts } from '#launcher/data/live.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import { push, renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import { useLuckyGames } from './use-games.ts';

const games = ['isles', 'reef', 'keys'].map(
  (id) => ({ id, name: id, engine: id === 'keys' ? 'keyboard' : 'unity' }) as CatalogGame,
);

const wrapper = ({ children }: { children: ReactNode }) => (
  <LiveGameProvider
    accountId="mira"
    libraryGames={games}
    handle="mira"
    platform="tiktok"
    onSetLiveHandle={() => {}}
  >
    {children}
  </LiveGameProvider>
);

test.each([
  ['reef', 'reef'],
  ['keys', 'isles'],
])('with %s picked for the next stream, the page opens on %s, and stays there', async (picked, opened) => {
  localStorage.setItem('kvr:liveGameId', picked);
  // Known before the page opens, as by then it is in the application.
  queryClient.setQueryData(liveOpts.status.queryKey, liveStatus());
  const { result } = renderPageHook(() => useLuckyGames(undefined), {
    wrapper,
    api: {
      getGames: async () => ok(games),
      getLiveStatus: async () => ok(liveStatus()),
      getTriggerMappings: async () => ok([]),
      getBannerOverlay: async () => ok(partial({ bannerOverlay: { id: 'banner', activeGameId: picked } })),
      setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
    },
  });
  await vi.waitFor(() => expect(result.current.game?.id).toBe(opened));
  await push(
    'onLiveStatus',
    liveStatus({ state: 'connected', gameId: opened === 'reef' ? 'isles' : 'reef' }),
  );
  await vi.waitFor(() => expect(result.current.live).not.toBeNull());
  expect(result.current.game?.id).toBe(opened);
});
