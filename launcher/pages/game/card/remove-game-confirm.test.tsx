// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { GameConnectionContext } from '#launcher/data/game-connection.ts';
import { LiveGameProvider, useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { deferred } from '#launcher/testing/deferred.ts';
import { emit } from '#launcher/testing/fake-bridge.ts';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { fail, ok } from '#shared/result.ts';
import { RemoveGameConfirm } from './remove-game-confirm.tsx';

/**
 * Each id equals the name, so the expected moves below can be read as names. The cast is needed
 * because only these two fields are filled in.
 */
const [isles, mire, reef] = ['Isles', 'Mire', 'Reef'].map((name) => ({ id: name, name }) as CatalogGame) as [
  CatalogGame,
  CatalogGame,
  CatalogGame,
];
/** Only Reef's mod answers. */
const connection = {
  games: [],
  connectedGames: [{ gameId: 'Reef', label: 'Reef', connected: true, health: null }],
  // Does nothing: the connected games stay the same throughout a test.
  refreshAll: async () => {},
};

/**
 * Plays the part of the page around the question. Once the question is left, a button takes its
 * place that makes Mire the live game, which lets a test move the LIVE by hand while a removal is
 * still running.
 */
function Page(answers: Pick<ComponentProps<typeof RemoveGameConfirm>, 'onConfirm' | 'onDone'>) {
  const [isOpen, setOpen] = useState(true);
  const { setLiveGame } = useLiveGame();
  return isOpen ? (
    <RemoveGameConfirm game={isles} {...answers} onClose={() => setOpen(false)} />
  ) : (
    <button type="button" onClick={() => setLiveGame('Mire')}>
      Mire
    </button>
  );
}

/**
 * Renders the question for Isles while the LIVE is connected to Isles, with the given games as the
 * library. It returns only when the question knows about the LIVE.
 */
async function open(libraryGames: CatalogGame[]) {
  // Announces the new live status before it answers, so the provider learns of the move through
  // the same event as in the running app.
  const switchLiveGame = vi.fn<Api['switchLiveGame']>(async ({ gameId }) => {
    emit('onLiveStatus', liveStatus({ state: 'connected', gameId }));
    return ok({ status: 'switched' });
  });
  // Succeeds unless a test puts another answer in its place.
  const onConfirm = vi.fn(async () => {});
  const onDone = vi.fn();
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
      <LiveGameProvider accountId="mira" libraryGames={libraryGames} {...settings}>
        <Page {...{ onConfirm, onDone }} />
      </LiveGameProvider>
    </GameConnectionContext>,
    { api },
  );
  // Both wordings for a game that gets the gifts contain these words. Without the wait a click
  // could come before the live status is known, and the removal would skip the move.
  await screen.findByText(/Your LIVE/);
  const button = screen.getByRole<HTMLButtonElement>('button', { name: 'Remove' });
  /** Where the LIVE was moved to. */
  const moves = () => switchLiveGame.mock.calls.map(([{ gameId }]) => gameId);
  return { button, onConfirm, onDone, switchLiveGame, moves };
}

test('the game that gets the gifts is removed only once they go to the next one', async () => {
  const { button, onConfirm, onDone, switchLiveGame } = await open([isles, mire]);
  // Fails the first switch only; the second click gets the stub's normal answer.
  switchLiveGame.mockResolvedValueOnce(fail('NETWORK_ERROR', ''));
  fireEvent.click(button);
  // The button is enabled again once the failed attempt is over, so the checks below look at a
  // finished run.
  await vi.waitFor(() => expect(button.disabled).toBe(false));
  expect(switchLiveGame).toHaveBeenCalledWith({ gameId: 'Mire' });
  // The failed switch has to stop the removal before the service is asked.
  expect(onConfirm).not.toHaveBeenCalled();
  // The question is still open after the failure, and the same button tries again.
  fireEvent.click(button);
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled());
  expect(onConfirm).toHaveBeenCalled();
});

test.each([
  ['come back when the removal is refused', false, ['Reef', 'Isles']],
  ['stay where the streamer has moved them meanwhile', true, ['Reef', 'Mire']],
])(
  'gifts go to a game that is connected, and %s after the question was left',
  async (_, choosesOther, moved) => {
    // Mire comes before Reef in the library, but only Reef is connected, so Reef is the first move
    // in both cases.
    const { button, onConfirm, onDone, moves } = await open([isles, mire, reef]);
    const refusal = deferred<void>();
    // The refusal is held back until the test releases it, which leaves time to close the question
    // while the removal is under way.
    onConfirm.mockImplementation(() => refusal.promise.then(() => Promise.reject(new Error('refused'))));
    fireEvent.click(button);
    await vi.waitFor(() => expect(onConfirm).toHaveBeenCalled());
    // Leaving the question does not stop the removal; its error handling still runs after the
    // dialog is gone.
    fireEvent.click(screen.getByRole('button', { name: 'Cancel' }));
    expect(screen.queryByRole('alertdialog')).toBeNull();
    // This is the streamer's own move and becomes the second entry. The LIVE is then no longer on
    // Reef, so the refusal must not add a third move back to Isles.
    if (choosesOther) fireEvent.click(screen.getByText('Mire'));
    await act(async () => refusal.resolve());
    expect(moves()).toEqual(moved);
    // A refused removal must not lead away from the page.
    expect(onDone).not.toHaveBeenCalled();
  },
);

test('the only game stays until the stream has ended', async () => {
  // With no other game to take the gifts the confirm button is disabled from the start.
  expect((await open([isles])).button.disabled).toBe(true);
});
