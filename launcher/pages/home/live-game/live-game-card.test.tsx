// @vitest-environment happy-dom
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { GameConnectionContext } from '#launcher/data/game-connection.ts';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { liveStatus, partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameTrouble } from '#shared/games/game-status.ts';
import { ok } from '#shared/result.ts';
import { LiveGameCard } from './live-game-card.tsx';

/**
 * The engine matters here: it has to be one that can be launched, or the card would take another
 * branch without Launch and Relaunch. The cast lets the test leave out the other catalogue fields.
 */
const game = { id: 'crypt', name: 'Crypt', engine: 'call_of_duty_zombies' } as CatalogGame;

// Each row holds the trouble, the sentence expected for it, and the button texts in their order on
// the card. The background row has no launch button, as that game is already connected and only
// waits.
test.each<[GameTrouble, RegExp, string[]]>([
  ['loading', /has not reported ready/, ['Relaunch', 'Edit gift events', 'Switch game']],
  ['without-mod', /^Crypt is running without/, ['Launch', 'Edit gift events', 'Switch game']],
  ['in-background', /^Events wait until Crypt/, ['Edit gift events', 'Switch game']],
])(
  'a game that runs with the trouble "%s" says so, and not that it has to be launched',
  async (trouble, text, buttons) => {
    // Only the background trouble comes with a connection. In the other two cases the game runs
    // but its mod doesn't answer, so connected is false.
    const connection = {
      gameId: game.id,
      label: game.name,
      connected: trouble === 'in-background',
      health: null,
      trouble,
    };
    // connectedGames is filtered from the same entry, so the two lists can't contradict each
    // other.
    const connections = {
      games: [connection],
      connectedGames: [connection].filter(({ connected }) => connected),
      refreshAll: async () => {},
    };
    renderPage(
      <GameConnectionContext value={connections}>
        <LiveGameProvider
          accountId="mira"
          libraryGames={[game]}
          handle="mira"
          platform="tiktok"
          onSetLiveHandle={() => {}}
        >
          <LiveGameCard game={game} onOpenGame={() => {}} onBrowse={() => {}} />
        </LiveGameProvider>
      </GameConnectionContext>,
      {
        api: {
          getGames: async () => ok([game]),
          getLiveStatus: async () => ok(liveStatus()),
          getTriggerMappings: async () => ok([]),
          getBannerOverlay: async () =>
            ok(partial({ bannerOverlay: { id: 'banner', activeGameId: game.id } })),
          setStreamOverlaysOfflineGame: async () => ok({ ok: true as const }),
          // Reports an installed game with its mod and dependencies and no conflicts, so that the
          // card can get past the pending setup and offer a launch.
          checkGameSetup: async () =>
            ok(
              partial({
                installPath: '/game',
                hasMod: true,
                modSourceHash: 'hash',
                hasDependencies: true,
                conflicts: [],
              }),
            ),
        },
      },
    );
    // The find query waits, since the card settles only after the mocked calls have answered.
    expect(await screen.findByText(text)).toBeTruthy();
    // This is the card's default status, which would contradict a game that is already running.
    expect(screen.queryByText('Waiting for you to launch the game')).toBeNull();
    // The first one waits for the game's setup.
    await waitFor(() =>
      expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(buttons),
    );
  },
);
