// @vitest-environment happy-dom
import { act } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { Api, ApiStubs } from '#launcher/testing/render-page.tsx';
import { push, renderPageHook } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LiveState } from '#shared/live/session.ts';
import { fail, ok } from '#shared/result.ts';
import { LiveGameProvider, useLiveGame } from './live-game-provider.tsx';

const allGames = ['isles', 'mire', 'harbor', 'reef'].map((id) => ({ id, name: id }) as CatalogGame);
/**
 * Leaves out `reef`, which the catalogue still knows: a game that has left the library.
 */
const libraryGames = allGames.slice(0, 3);

const api = {
  getGames: async () => ok(allGames),
  getLiveStatus: async () => ok(liveStatus()),
  getTriggerMappings: async () => ok([]),
  connectToLive: vi.fn(),
  switchLiveGame: vi.fn<Api['switchLiveGame']>(async () => ok({ status: 'switched' })),
  // The banner starts on `isles`, the first library game and so the default choice.
  getBannerOverlay: async () => ok(partial({ bannerOverlay: { id: 'banner', activeGameId: 'isles' } })),
  setBannerOverlayActiveGame: vi.fn<Api['setBannerOverlayActiveGame']>(async ({ gameId }) =>
    ok(partial({ bannerOverlay: { id: 'banner', activeGameId: gameId } })),
  ),
  setStreamOverlaysOfflineGame: vi.fn(async () => ok({ ok: true as const })),
} satisfies ApiStubs;

/**
 * Read by `wrapper` at each render. The test about accounts changes it, and the tests after that
 * one run with the account it ends on.
 */
let accountId = 'mira';
const wrapper = ({ children }: { children: ReactNode }) => (
  <LiveGameProvider
    accountId={accountId}
    libraryGames={libraryGames}
    handle="mira.plays"
    platform="tiktok"
    onSetLiveHandle={() => {}}
  >
    {children}
  </LiveGameProvider>
);
/** Leaves the next call without an answer until it is given one. */
function later(call: ReturnType<typeof vi.fn>): (answer: unknown) => void {
  // The promise runs its executor at once, so `give` is the real resolver before `later` returns.
  // Only one call is held back; those after it get the stub's usual answer.
  let give: (answer: unknown) => void = () => {};
  call.mockReturnValueOnce(
    new Promise((resolve) => {
      give = resolve;
    }),
  );
  return (answer) => give(answer);
}
const settle = () => act(() => vi.advanceTimersByTimeAsync(10));
async function open() {
  const { result } = renderPageHook(useLiveGame, { api, wrapper });
  await settle();
  return {
    result,
    choose(id: string) {
      act(() => result.current.setLiveGame(id));
      return settle();
    },
    // Plays the service: pushes a status as if the session had moved there, whether or not the
    // test has asked for a switch. An empty `gameId` stands for a session without a game.
    async session(gameId: string, state: LiveState = 'connected', message?: string) {
      await push('onLiveStatus', liveStatus({ state, gameId, message }));
      await settle();
    },
  };
}
beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  // Forgets the recorded calls, which `toHaveBeenCalledExactlyOnceWith` and `toHaveLength` count
  // per test. The stubs keep their default answers.
  vi.clearAllMocks();
});

test('a game that is chosen while the connection is being made gets the gifts', async () => {
  const { result, choose, session } = await open();
  const connected = later(api.connectToLive);
  act(() => result.current.live.goLive());
  await session('isles', 'connecting');
  await choose('mire');
  // While the streamer's own request to connect is open, `setLiveGame` only notes the choice. The
  // switch is sent from `onConnected`, which finds `mire` wanted and `isles` connected.
  expect(api.switchLiveGame).not.toHaveBeenCalled();
  connected(ok(null));
  await session('isles');
  expect(api.switchLiveGame).toHaveBeenCalledExactlyOnceWith({ gameId: 'mire' });
});

test('of quick choices the newest stays, though the service refuses the ones before it', async () => {
  const { result, choose, session } = await open();
  await session('isles');
  // The switch to `mire` hangs while the one to `harbor` is answered, so the refusal arrives last,
  // when `mire` is no longer the newest choice. It must neither show an error nor bring `isles`
  // back.
  const overtaken = later(api.switchLiveGame);
  await choose('mire');
  await choose('harbor');
  overtaken(fail('SWITCH_SUPERSEDED', ''));
  await session('harbor');
  expect(result.current).toMatchObject({
    liveGame: { id: 'harbor' },
    justSwitched: true,
    switchError: false,
  });
});

test('a switch that fails goes back to the game that gets the gifts', async () => {
  const { result, choose, session } = await open();
  await session('isles');
  api.switchLiveGame.mockResolvedValueOnce(fail('NETWORK_ERROR', ''));
  await choose('mire');
  // The failed choice was the newest, so `onError` chooses the routed game again. That also
  // overwrites the stored `mire`; otherwise the next start would open with a game that never got
  // the gifts.
  expect(result.current).toMatchObject({ liveGame: { id: 'isles' }, switchError: true });
  expect(localStorage.getItem('kvr:liveGameId:mira')).toBe('isles');
  // Then it is moved from elsewhere.
  await session('harbor');
  // A move that nobody here asked for is taken over as the choice, and the routed game's change
  // clears the note of the failure.
  expect(result.current).toMatchObject({ liveGame: { id: 'harbor' }, switchError: false });
  expect(localStorage.getItem('kvr:liveGameId:mira')).toBe('harbor');
});

test('each account of a PC keeps its own game, and the first takes over what all shared', async () => {
  // Choices stored by earlier tests would win over the shared one, as an account's own key is read
  // first.
  localStorage.clear();
  localStorage.setItem('kvr:liveGameId', 'harbor');
  const games: unknown[] = [];
  for (const id of ['tavi', 'mira', 'tavi']) {
    accountId = id;
    const { result, choose } = await open();
    games.push(result.current.liveGame?.id);
    if (id === 'mira') await choose('mire');
  }
  // `tavi` comes first, takes `harbor` and empties the shared key. `mira` then finds nothing and
  // falls back to the first library game. Her choice of `mire` goes under her own key, so `tavi`
  // still gets `harbor` the second time.
  expect(games).toEqual(['harbor', 'isles', 'harbor']);
});

test('the game that gets the gifts is named, though it is no longer in the library', async () => {
  const { result, session } = await open();
  // `reef` is looked up among all games for a running session, but among the library's for a
  // stored choice.
  await session('reef');
  expect(result.current).toMatchObject({ liveGame: { id: 'reef' }, isRouted: true });
});

test('a session without a game sends the gifts nowhere until one is chosen', async () => {
  const { result, choose, session } = await open();
  expect(result.current.targetId).toBe('isles');
  await session('', 'reconnecting');
  // The menu still has a live game to name, but `targetId` is null because the session isn't
  // routed to it.
  expect(result.current).toMatchObject({ liveGame: { id: 'isles' }, targetId: null });
  // Choosing the game that is already shown must still send a switch, since the session has none
  // yet.
  await choose('isles');
  await session('isles');
  expect(result.current.targetId).toBe('isles');
});

test('between streams the banner follows the choice; a running stream shows its own game', async () => {
  const { choose, session } = await open();
  await choose('mire');
  await choose('harbor');
  await choose('isles');
  const shown = () => api.setBannerOverlayActiveGame.mock.calls.map(([{ gameId }]) => gameId);
  expect(shown()).toEqual(['mire', 'harbor', 'isles']);
  await session('isles');
  await choose('mire');
  await session('mire');
  // Neither the choice of `mire` nor the session's move to it adds a call: the banner's offline
  // game is left alone until the status is `disconnected` again.
  expect(shown()).toHaveLength(3);
});

test('why a session ended is told until the streamer tries again', async () => {
  const { result, session } = await open();
  await session('isles');
  await session('isles', 'disconnected', 'This stream is banned');
  // The same ending told once more, with another game, must not wipe the reason.
  await session('mire', 'disconnected', 'This stream is banned');
  expect(result.current.live.error).toBe('This stream is banned');
  api.connectToLive.mockResolvedValueOnce(ok(null));
  act(() => result.current.live.goLive());
  // A late repeat of the old ending comes after the new try and must not bring its message back.
  await session('isles', 'disconnected', 'This stream is banned');
  expect(result.current.live.error).toBeNull();
});
