// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { gameCommandOpts } from '#launcher/data/games.ts';
import { queryClient } from '#launcher/data/query-client.ts';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import type { ApiStubs } from '#launcher/testing/render-page.tsx';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import { createLuckyChallengeEntry } from './events/entries.ts';
import { LuckyWidgetView } from './index.tsx';
import { keptChallenge } from './kept-drafts.ts';

const GAME = partial<CatalogGame>({ id: 'isles', name: 'Isles', engine: 'unity' });

afterEach(() => void vi.restoreAllMocks());

test('a half-written sheet opens again in a narrow window, whose events are behind a tab', async () => {
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1100);
  queryClient.setQueryData(gameCommandOpts.list(GAME.id).queryKey, []);
  const entry = createLuckyChallengeEntry();
  keptChallenge.current = { kind: 'wheel', gameId: GAME.id, entry, draft: { ...entry, label: 'Half' } };
  const api = {
    getGames: async () => ok([GAME]),
    getLiveStatus: async () => ok(liveStatus()),
    getLuckyWidgets: async () => ok({ widgets: { wheel: null, cards: null } }),
    getLuckyProfiles: async () => ok({ profiles: [] }),
    getLuckyTriggers: async () => ok([]),
    getUserAudio: async () => ok([]),
    setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
  } satisfies ApiStubs;
  renderPage(
    <LiveGameProvider libraryGames={[GAME]} handle="mira" platform="tiktok" onSetLiveHandle={() => {}}>
      <LuckyWidgetView widgetKind="wheel" initialGameId={GAME.id} onBack={() => {}} onOpenKind={() => {}} />
    </LiveGameProvider>,
    { api },
  );
  expect(await screen.findByDisplayValue('Half')).toBeTruthy();
});
