// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import { QuietLibrary } from './index.tsx';

// The page reads only `targetId` from this hook, which is undefined here, so no game counts as
// live.
vi.mock('#launcher/features/live/live-game-provider.tsx', () => ({
  useLiveGame: () => ({ liveGame: null }),
}));

const game = (name: string, rest?: Partial<CatalogGame>) =>
  partial<CatalogGame>({ id: name, name, createdAt: '2026-01-01', providers: [], collections: [], ...rest });
/**
 * Both games share a date and have no release status, so the spotlight keeps this order: Isles,
 * then Mire.
 */
const featured = ['Isles', 'Mire'].map((name) =>
  game(name, { bannerUrl: `https://example.com/${name}.png` }),
);
/**
 * Runs inside act so that renders caused by the timers are finished before the next expectation.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const slide = () => document.querySelector('[aria-roledescription]') as HTMLElement;

/**
 * Takes a function, so each fetch reads the catalogue as it is at that moment and a test can
 * change it midway.
 */
async function open(catalogue: () => CatalogGame[]) {
  const api = {
    getGames: async () => ok(catalogue()),
    getUserGames: async () => ok([]),
    getGameCommands: async () => ok([]),
  };
  renderPage(<QuietLibrary onSelectGame={() => {}} onAddGame={async () => {}} />, { api });
  await pass(500);
  await pass(500);
}
// The clock must be faked before the page renders, or its timers would run in real time.
beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('the spotlight moves on by itself, and rests under the pointer and with the focus inside', async () => {
  await open(() => featured);
  await pass(9000);
  expect(slide().getAttribute('aria-label')).toBe('Mire');

  fireEvent.pointerEnter(slide());
  await pass(9000);
  // The focus enters before the pointer leaves, so there is no gap in which the spotlight could
  // move on.
  act(() => screen.getByRole('button', { name: 'Preview' }).focus());
  fireEvent.pointerLeave(slide());
  await pass(9000);
  expect(slide().getAttribute('aria-label')).toBe('Mire');

  // Focusing a button outside the slide ends the rest, and with two games the next step wraps from
  // Mire to Isles.
  act(() => screen.getByRole('button', { name: 'Featured' }).focus());
  await pass(9000);
  expect(slide().getAttribute('aria-label')).toBe('Isles');
});

test('without a shelf all games still show, and a preview ends for good when its game leaves', async () => {
  let catalogue = [game('Isles'), game('Mire')];
  await open(() => catalogue);
  // The poster and the name are both buttons called "Mire"; either one opens the preview.
  fireEvent.click(screen.getAllByRole('button', { name: 'Mire' })[0] as HTMLElement);
  await pass(30_000);
  expect(screen.queryByRole('dialog')).not.toBeNull();

  // The catalogue without Mire must be fetched and rendered before the game returns, since that
  // render is what clears the stored preview id.
  catalogue = [game('Isles')];
  await pass(30_000);
  catalogue = [game('Isles'), game('Mire')];
  await pass(30_000);
  // The card proves that Mire is back, so the missing dialog can't be explained by a missing game.
  expect(screen.queryByRole('article', { name: 'Mire' })).not.toBeNull();
  expect(screen.queryByRole('dialog')).toBeNull();
});
