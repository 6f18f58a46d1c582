// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { GameConnectionContext } from '#launcher/data/game-connection.ts';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import { RemoveGameConfirm } from './remove-game-confirm.tsx';

const [isles, mire, reef] = ['Isles', 'Mire', 'Reef'].map((name) => ({ id: name, name }) as CatalogGame) as [
  CatalogGame,
  CatalogGame,
  CatalogGame,
];
/** Only Reef's mod answers. */
const connection = {
  games: [],
  connectedGames: [{ gameId: 'Reef', label: 'Reef', connected: true, health: null }],
  refreshAll: async () => {},
};

async function open(libraryGames: CatalogGame[], switchLiveGame = vi.fn<Api['switchLiveGame']>()) {
  const onConfirm = vi.fn(async () => {});
  const api = {
    getGames: async () => ok([isles, mire, reef]),
    getLiveStatus: async () => ok(liveStatus({ state: 'connected', gameId: 'Isles' })),
    getTriggerMappings: async () => ok([]),
    getBannerOverlay: async () => ok(partial({ bannerOverlay: { id: 'banner', activeGameId: 'Isles' } })),
    setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
    switchLiveGame,
  } satisfies ApiStubs;
  const settings = { handle: 'mira', platform: 'tiktok', onSetLiveHandle() {} } as const;
  renderPage(
    <GameConnectionContext value={connection}>
      <LiveGameProvider libraryGames={libraryGames} {...settings}>
        <RemoveGameConfirm game={isles} onConfirm={onConfirm} onCancel={() => {}} />
      </LiveGameProvider>
    </GameConnectionContext>,
    { api },
  );
  await screen.findByText(/Your LIVE/);
  const button = screen.getByRole<HTMLButtonElement>('button', { name: 'Remove' });
  return { button, onConfirm, switchLiveGame };
}

test('the game that gets the gifts is removed only once they go to the next one', async () => {
  const { button, onConfirm, switchLiveGame } = await open([isles, mire]);
  switchLiveGame.mockResolvedValueOnce(fail('NETWORK_ERROR', ''));
  fireEvent.click(button);
  await vi.waitFor(() => expect(button.disabled).toBe(false));
  expect(switchLiveGame).toHaveBeenCalledWith({ gameId: 'Mire' });
  expect(onConfirm).not.toHaveBeenCalled();
  switchLiveGame.mockResolvedValueOnce(ok({ status: 'switched' }));
  fireEvent.click(button);
  await vi.waitFor(() => expect(onConfirm).toHaveBeenCalled());
});

test('gifts go to a game that is connected, and come back when the removal is refused', async () => {
  const switchLiveGame = vi.fn<Api['switchLiveGame']>(async () => ok({ status: 'switched' }));
  const { button, onConfirm } = await open([isles, mire, reef], switchLiveGame);
  onConfirm.mockRejectedValueOnce(new Error('refused'));
  fireEvent.click(button);
  await vi.waitFor(() =>
    expect(switchLiveGame.mock.calls).toEqual([[{ gameId: 'Reef' }], [{ gameId: 'Isles' }]]),
  );
});

test('the only game stays until the stream has ended', async () => {
  expect((await open([isles])).button.disabled).toBe(true);
});
