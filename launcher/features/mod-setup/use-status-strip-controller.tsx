/*
 * Gathers what a game page needs to show the state of a mod and to act on it. The setup status,
 * loader flags and source hash are combined by deriveState into one strip state, and the returned
 * callbacks either run a folder mutation or choose a dialog. The dialogs are returned as a ready
 * element, so the page has to render modals for the open callbacks to show anything.
 */
import { useState } from 'react';
import {
  useGameDependencyUpdate,
  useGameOpenFolder,
  useGameSetupStatus,
  useSetGameInstallDir,
  useSourceUrlHashState,
} from '#launcher/data/setup.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { engineCapabilities } from '#shared/games/engines.ts';
import { gtaProfileForGame } from '#shared/games/game-identity.ts';
import type { ModDialog } from './dialogs.tsx';
import { ModDialogs } from './dialogs.tsx';
import type { ModStripState } from './mod-state.ts';
import { deriveState } from './mod-state.ts';
import type { WizardEntry } from './setup-steps.ts';

/** Whether the game page shows how the engine's mod stands. */
export const shouldRenderGenericStatusStrip = (engine: string | null): boolean =>
  engine !== 'minecraft' && Boolean(engineCapabilities(engine)?.installMod);

/** How one game's mod stands, and everything that can be done about it. */
export function useStatusStripController(game: CatalogGame) {
  const { data: status, error: setupError } = useGameSetupStatus(game.id);
  const depUpdate = useGameDependencyUpdate(game.id, status);
  const { hash, loading: isHashing } = useSourceUrlHashState(game.modFileUrl);
  const openFolder = useGameOpenFolder(game.id);
  const changeFolder = useSetGameInstallDir(game.id);
  // One value for all dialogs, so at most one is open and opening another replaces it. A wizard
  // step is stored as the entry itself, the other dialogs by their name.
  const [opened, setOpened] = useState<ModDialog | null>(null);

  // The wait for the hash applies only if the installed mod has a recorded one, as there is
  // nothing to compare otherwise. Without a status, an error gives setup and anything else gives
  // loading; an error that comes while an earlier status is still held doesn't replace the derived
  // state.
  function state(): ModStripState {
    // Otherwise an outdated mod would read "ready" for a moment.
    const isKnown = status && !(isHashing && status.modSourceHash);
    if (isKnown) return deriveState(status, game, depUpdate, hash);
    return { kind: setupError && !status ? 'setup' : 'loading' };
  }
  const present = state();

  return {
    status,
    setupError,
    state: present,
    isGtaV: gtaProfileForGame(game) === 'gta-v',
    canDeepClean: engineCapabilities(game.engine)?.deepClean ?? false,
    /** Games that lie with the application have their folder from it. */
    canChangeFolder: engineCapabilities(game.engine)?.detect ?? false,
    installPath: status?.installPath ?? null,
    showCog: status?.modLeftBehind || (present.kind !== 'loading' && present.kind !== 'setup'),
    openFolderPending: openFolder.isPending,
    changeFolderPending: changeFolder.isPending,
    openFolder: () => openFolder.mutate(),
    changeFolder: () => changeFolder.mutate(undefined),
    openWizard: (step: WizardEntry) => setOpened(step),
    openUninstall: () => setOpened('uninstall'),
    openCleanRepair: () => setOpened('clean-repair'),
    openIl2cppRepair: () => setOpened('il2cpp-repair'),
    openConflictRecovery: () => setOpened('conflict-recovery'),
    isDialogOpen: opened !== null,
    modals: (
      <ModDialogs
        game={game}
        status={status}
        depUpdate={depUpdate}
        opened={opened}
        onClose={() => setOpened(null)}
      />
    ),
  };
}
export type StatusStripController = ReturnType<typeof useStatusStripController>;
