// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LuckyEntry, LuckyProfile } from '#shared/lucky/records.ts';
import { ok } from '#shared/result.ts';
import { createLuckyChallengeEntry } from './events/entries.ts';
import { LuckyWidgetView } from './index.tsx';
import { keptChallenge } from './kept-drafts.ts';

/**
 * One library game serves both tests; `partial` lets the fixture name just the fields that matter
 * here.
 */
const GAME = partial<CatalogGame>({ id: 'isles', name: 'Isles', engine: 'unity' });

/**
 * Renders the wheel page for GAME with stubbed calls that answer with empty data. The caller's
 * stubs are spread last, so a test replaces just the answers it cares about.
 */
function open(stubs: ApiStubs = {}): void {
  queryClient.setQueryData(gameCommandOpts.list(GAME.id).queryKey, []);
  const api: ApiStubs = {
    getGames: async () => ok([GAME]),
    getLiveStatus: async () => ok(liveStatus()),
    getLuckyWidgets: async () => ok({ widgets: { wheel: null, cards: null } }),
    getLuckyProfiles: async () => ok({ profiles: [] }),
    getLuckyTriggers: async () => ok([]),
    getUserAudio: async () => ok([]),
    setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
    ...stubs,
  };
  renderPage(
    <LiveGameProvider
      accountId="mira"
      libraryGames={[GAME]}
      handle="mira"
      platform="tiktok"
      onSetLiveHandle={() => {}}
    >
      <LuckyWidgetView widgetKind="wheel" initialGameId={GAME.id} onBack={() => {}} onOpenKind={() => {}} />
    </LiveGameProvider>,
    { api },
  );
}

afterEach(() => {
  // The second test switches to fake timers, and both replace the `clientWidth` getter on the
  // shared prototype. Left in place, either would leak into the test that follows.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a half-written sheet opens again in a narrow window, whose events are behind a tab', async () => {
  // No real layout happens in this environment, so the width has to be faked: 1100 here for the
  // narrow window, 1500 in the next test.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1100);
  const entry = createLuckyChallengeEntry();
  // The draft has to be in place before `open` renders, under the same kind and game id as the
  // page. It differs from its entry in the label alone, which is what the assertion looks for.
  keptChallenge.current = { kind: 'wheel', gameId: GAME.id, entry, draft: { ...entry, label: 'Half' } };
  open();
  expect(await screen.findByDisplayValue('Half')).toBeTruthy();
});

test('an event that was added on another computer outlives an edit here', async () => {
  vi.useFakeTimers();
  // Running the clock inside `act` lets React apply the updates that timers and settled promises
  // cause.
  const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1500);
  const event = (label: string): LuckyEntry => ({ ...createLuckyChallengeEntry(), label });
  // Plays the part of the store: the profiles stub reads this variable anew at each call, and the
  // save stub overwrites it.
  let stored: LuckyProfile = { kind: 'wheel', gameId: GAME.id, enabled: true, entries: [event('Sing')] };
  open({
    getLuckyProfiles: async () => ok({ profiles: [stored] }),
    saveLuckyProfile: async (profile) => {
      stored = { ...stored, ...profile };
      return ok(stored);
    },
  });
  await pass(1000);
  // Changes the stored profile without telling the page, as a second computer would.
  stored = { ...stored, entries: [...stored.entries, event('Dance')] };
  // Gives the page 21 seconds of fake time to pick up the new list before the edit.
  await pass(21_000);
  fireEvent.click(screen.getByRole('button', { name: 'Remove Sing' }));
  await pass(1000);
  // Had the page removed Sing from the list it first loaded, the save would have stored an empty
  // list and lost Dance.
  expect(stored.entries).toMatchObject([{ label: 'Dance' }]);
});
