import { useState } from 'react';
import type { DependencyUpdate } from '#launcher/data/setup.ts';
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
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { WizardEntry } from './dialogs.ts';
import { modDialogs } from './dialogs.ts';
import type { ModStripState } from './mod-state.ts';
import { deriveState } from './mod-state.ts';

/** Whether the game page shows how the engine's mod stands. */
export const shouldRenderGenericStatusStrip = (engine: string | null): boolean =>
  engine !== 'minecraft' && Boolean(engineCapabilities(engine)?.installMod);

type Opened = WizardEntry | 'uninstall' | 'clean-repair' | 'il2cpp-repair' | 'conflict-recovery';

interface DialogsProps {
  game: CatalogGame;
  status: GameSetupState | undefined;
  depUpdate: DependencyUpdate;
  opened: Opened | null;
  onClose: () => void;
}

function Dialogs({ game, status, depUpdate, opened, onClose }: DialogsProps) {
  const { GameSetupWizard, UninstallConfirmModal, CleanRepairConfirmModal } = modDialogs;
  const { Il2cppRepairModal, ConflictRecoveryModal } = modDialogs;
  const ofGame = { gameId: game.id, gameName: game.name, onClose };
  return (
    <>
      {GameSetupWizard && typeof opened === 'number' && (
        <GameSetupWizard game={game} depUpdate={depUpdate} initialStep={opened} onClose={onClose} />
      )}
      {UninstallConfirmModal && opened === 'uninstall' && (
        <UninstallConfirmModal game={game} onClose={onClose} onUninstalled={onClose} />
      )}
      {CleanRepairConfirmModal && opened === 'clean-repair' && (
        <CleanRepairConfirmModal {...ofGame} engine={game.engine} onRepaired={onClose} />
      )}
      {Il2cppRepairModal && opened === 'il2cpp-repair' && (
        <Il2cppRepairModal {...ofGame} onRepaired={onClose} />
      )}
      {ConflictRecoveryModal && opened === 'conflict-recovery' && status && (
        <ConflictRecoveryModal {...ofGame} conflicts={status.conflicts} onRecovered={onClose} />
      )}
    </>
  );
}

/** How one game's mod stands, and everything that can be done about it. */
export function useStatusStripController(game: CatalogGame) {
  const { data: status, error: setupError } = useGameSetupStatus(game.id);
  const depUpdate = useGameDependencyUpdate(game.id, status);
  const { hash, loading: isHashing } = useSourceUrlHashState(game.modFileUrl);
  const openFolder = useGameOpenFolder(game.id);
  const changeFolder = useSetGameInstallDir(game.id);
  const [opened, setOpened] = useState<Opened | null>(null);

  function state(): ModStripState {
    // Otherwise an outdated mod would read "ready" for a moment.
    const isKnown = status && !(isHashing && status.modSourceHash);
    if (isKnown) return deriveState(status, game, depUpdate, hash);
    return { kind: setupError && !status ? 'setup' : 'loading' };
  }
  const present = state();
  const opener = (isThere: unknown, dialog: Opened) => (isThere ? () => setOpened(dialog) : undefined);

  return {
    status,
    setupError,
    state: present,
    isGtaV: gtaProfileForGame(game) === 'gta-v',
    canDeepClean: engineCapabilities(game.engine)?.deepClean ?? false,
    installPath: status?.installPath ?? null,
    showCog: present.kind !== 'loading' && present.kind !== 'setup',
    openFolderPending: openFolder.isPending,
    changeFolderPending: changeFolder.isPending,
    openFolder: () => openFolder.mutate(),
    changeFolder: () => changeFolder.mutate(undefined),
    openWizard: modDialogs.GameSetupWizard && ((step: WizardEntry) => setOpened(step)),
    openUninstall: opener(modDialogs.UninstallConfirmModal, 'uninstall'),
    openCleanRepair: opener(modDialogs.CleanRepairConfirmModal, 'clean-repair'),
    openIl2cppRepair: opener(modDialogs.Il2cppRepairModal, 'il2cpp-repair'),
    openConflictRecovery: opener(modDialogs.ConflictRecoveryModal, 'conflict-recovery'),
    modals: (
      <Dialogs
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
