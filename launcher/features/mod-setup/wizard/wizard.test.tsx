// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { queryClient } from '#launcher/data/query-client.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import { deferred } from '#launcher/testing/deferred.ts';
import { done, partial } from '#launcher/testing/fixtures.ts';
import { renderPage } from '#launcher/testing/render-page.tsx';
import type { Api } from '#shared/channels/table.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import { fail, ok } from '#shared/result.ts';
import { storeRefusalsOf } from '../store-checks.ts';
import { GameSetupWizard } from './game-setup-wizard.tsx';

type Answer = Awaited<ReturnType<Api['installGameMod']>>;

const game: CatalogGame = partial({
  id: 'reef',
  name: 'Reef',
  engine: 'godot',
  modVersion: '2.0',
  modFileUrl: 'https://mods.example/reef.zip',
});
/**
 * A finished setup whose hash and version equal the live ones; each test overrides just the fields
 * it is about.
 */
const installed: GameSetupState = partial({
  installPath: 'C:\\Games\\Reef',
  installPathRecorded: true,
  hasDependencies: true,
  hasMod: true,
  modVersion: '2.0',
  modSourceHash: 'current',
});
const noLoaderWork = { needsRepair: false, baselineRequired: false, updateAvailable: false };

/**
 * Renders the wizard for an installed mod unless told otherwise. The answer is a promise, so a
 * test can hold an install open and decide when and how it ends.
 */
function open(
  status: Partial<GameSetupState> = {},
  depUpdate = noLoaderWork,
  answer = Promise.resolve<Answer>(done),
) {
  const onClose = vi.fn();
  const api = {
    checkGameSetup: async () => ok({ ...installed, ...status }),
    hashSourceUrl: async () => 'current',
    // Returns the very promise the test passed in, hence the install counts as running until that
    // one settles.
    installGameMod: () => answer,
  };
  const view = renderPage(
    <GameSetupWizard game={game} depUpdate={depUpdate} initialStep={3} onClose={onClose} />,
    { api },
  );
  return { ...view, onClose };
}
/**
 * Waits for the button to appear, because the setup status is loaded asynchronously.
 */
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

// In the third case both versions are 2.0 and only the hash differs, 'old' against 'current'. The
// title "v2.0 → v2.0" shows that the hash alone is enough to offer an update.
test.each<[string, Partial<GameSetupState>, string]>([
  ['was never installed', { hasMod: false, modVersion: null, modSourceHash: null }, 'Ready to install'],
  ['has lost its loader', { hasDependencies: false }, 'Ready to install'],
  ['came from another address', { modSourceHash: 'old' }, 'Update available: v2.0 → v2.0'],
  ['is current', {}, 'Mod installed'],
])('the card of a mod that %s', async (_, status, title) => {
  open(status);
  // The card depends on both the status and the live hash, so the title is checked only after no
  // query is fetching and React has applied the results.
  await vi.waitFor(() => expect(queryClient.isFetching()).toBe(0));
  await act(async () => {});
  expect(await screen.findByText(title)).toBeDefined();
});

// The mod step is complete despite updateAvailable; baselineRequired or needsRepair would keep
// Done hidden.
test('a newer loader alone doesn’t hide Done', async () => {
  const { onClose } = open({}, { ...noLoaderWork, updateAvailable: true });
  await press('Done');
  expect(onClose).toHaveBeenCalled();
});

test('each install refuses one close request, and its warning ends with it', async () => {
  const answer = deferred<Answer>();
  const { onClose } = open({}, noLoaderWork, answer.promise);
  await press('Reinstall mod');
  await screen.findByText('Installing the mod…');
  // Done is hidden during an install although the mod already counts as installed.
  expect(screen.queryByRole('button', { name: 'Done' })).toBeNull();
  // The first press only raises the warning, which is why onClose must still be uncalled at the
  // end.
  await press('Close');
  await screen.findByText(/Installation is still running/);
  answer.resolve(fail('MOD_INSTALL_ERROR', 'Error: The disk is full'));
  await screen.findByRole('button', { name: 'Try again' });
  // The "Error: " prefix is gone from the shown text. As getByRole throws on several matches, this
  // also proves that exactly one alert is left.
  expect(screen.getByRole('alert').textContent).toBe('The disk is full');
  expect(screen.queryByText(/Make sure the game is closed/)).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
});

test('an install that fails after the wizard was closed says so in a toast', async () => {
  const toast = vi.spyOn(notify, 'error');
  const answer = deferred<Answer>();
  const { unmount } = open({}, noLoaderWork, answer.promise);
  await press('Reinstall mod');
  // Unmounting takes the game out of watchedGames, so the rejected install has to report itself
  // through notify.
  unmount();
  answer.resolve(fail('MOD_INSTALL_ERROR', 'The disk is full'));
  await vi.waitFor(() => expect(toast).toHaveBeenCalledOnce());
  expect(toast.mock.calls[0]).toMatchObject(["Install didn't finish", { description: 'The disk is full' }]);
});

const antiCheat = { type: 'guard', steamAppId: '1', label: 'Guard' };
// The first game has no anti-cheat, so neither store is refused. In the second, Xbox declares null
// for its own build while Epic falls back to the game's setting. In the third, the Xbox entry says
// nothing about anti-cheat, and Epic's null doesn't lift the refusal in combination with launch
// 'other'.
test.each([
  [{ antiCheat: null }, { xbox: false, epic: false }],
  [
    { antiCheat, stores: { xbox: { antiCheat: null, launch: 'gdk-registered-exe' } } },
    { xbox: false, epic: true },
  ],
  [
    { antiCheat, stores: { xbox: { launch: 'launcher-only' }, epic: { antiCheat: null, launch: 'other' } } },
    { xbox: true, epic: true },
  ],
])(
  'a store’s copy is refused unless its build is declared free of anti-cheat: %j',
  (engineConfig, refusals) => {
    expect(storeRefusalsOf({ engineConfig })).toEqual(refusals);
  },
);
