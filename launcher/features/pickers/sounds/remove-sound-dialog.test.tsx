// @vitest-environment happy-dom
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ok } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { RemoveSoundDialog } from './remove-sound-dialog.tsx';

test('gift events are named for every game of the catalogue, whatever the page knows of', async () => {
  // Id and name are the same, so the fake API below can tell the games apart by a readable id.
  const games = ['Isles', 'Left the library'].map((name) => partial<CatalogGame>({ id: name, name }));
  const event = partial<TriggerMapping>({ audioUploadId: 'bell' });
  renderPage(
    <RemoveSoundDialog
      soundId="bell"
      words={{ title: 'Delete?', origin: '', unused: 'Nothing uses it.', confirm: 'Delete' }}
      uses={[]}
      isChecking={false}
      isIncomplete={false}
      onConfirm={vi.fn()}
      onClose={vi.fn()}
    />,
    {
      api: {
        getGames: async () => ok(games),
        // Isles has no events; the other game holds the one that plays the sound.
        getTriggerMappings: async (gameId) => ok(gameId === 'Isles' ? [] : [event]),
        // The sound has to be in the library, or the dialog takes it for gone and renders nothing.
        getUserAudio: async () => ok([partial({ id: 'bell' })]),
        getStreamOverlays: async () => ok(partial({ overlays: [] })),
      },
    },
  );
  // `uses` is empty, so this name can only come from the games list. Its row appears once that
  // game's mappings are read.
  await screen.findByText('Left the library');
  screen.getByText('1 gift event plays no sound');
  expect(screen.queryByText('Nothing uses it.')).toBeNull();
});
