// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import { QuietBugSheet } from './bug-sheet.tsx';

// With no live game, the preselection can come from activeGameId alone.
vi.mock('#launcher/features/live/live-game-provider.tsx', () => ({
  useLiveGame: () => ({ liveGame: null }),
}));

test('diagnostics that hang freeze the selection, and end in a report without them', async () => {
  const submitBugReport = vi.fn(async () => ok({ success: true as const }));
  await act(async () => {
    renderPage(<QuietBugSheet source="Dashboard" activeGameId="isles" onClose={() => {}} />, {
      api: {
        getGames: async () => ok([partial<CatalogGame>({ id: 'isles', name: 'Skyward Isles' })]),
        getUserGames: async () => ok([{ gameId: 'isles', sortOrder: 0 }]),
        getBugReportCategories: async () => ok([]),
        // This promise never settles, so the test can go on only if the wait for it is bounded by
        // a timer.
        collectDiagnostics: () => new Promise(() => {}),
        submitBugReport,
      },
    });
  });
  const proceed = await screen.findByText('Continue');
  // Fake timers start after findByText, which polls with timers of its own while the data loads.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  fireEvent.click(proceed);
  expect(screen.getByText('Skyward Isles').closest('button')?.disabled).toBe(true);

  // Moves past the time limit on gathering; the consent step then opens without a bundle.
  await act(() => vi.advanceTimersByTimeAsync(30_000));
  screen.getByText(/We couldn't gather diagnostics/);
  await act(async () => fireEvent.click(screen.getByText('Send report')));
  // No words were typed, so the game's name stands in for them. The category is empty because the
  // list was, and no diagnostics are passed.
  expect(submitBugReport.mock.calls).toEqual([
    [{ description: 'Game: Skyward Isles', category: '', source: 'Dashboard' }],
  ]);
});
