// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import { RemoveGameConfirm } from './remove-game-confirm.tsx';

const [isles, mire] = ['Isles', 'Mire'].map((name) => ({ id: name, name }) as CatalogGame) as [
  CatalogGame,
  CatalogGame,
];

async function open(libraryGames: CatalogGame[], switchLiveGame = vi.fn<Api['switchLiveGame']>()) {
  const onConfirm = vi.fn();
  const api = {
    getGames: async () => ok([isles, mire]),
    getLiveStatus: async () => ok(liveStatus({ state: 'connected', gameId: 'Isles' })),
    getTriggerMappings: async () => ok([]),
    getBannerOverlay: async () => ok(partial({ bannerOverlay: { id: 'banner', activeGameId: 'Isles' } })),
    setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
    switchLiveGame,
  } satisfies ApiStubs;
  const settings = { handle: 'mira', platform: 'tiktok', onSetLiveHandle() {} } as const;
  renderPage(
    <LiveGameProvider libraryGames={libraryGames} {...settings}>
      <RemoveGameConfirm game={isles} onConfirm={onConfirm} onCancel={() => {}} />
    </LiveGameProvider>,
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

test('the only game stays until the stream has ended', async () => {
  expect((await open([isles])).button.disabled).toBe(true);
});
