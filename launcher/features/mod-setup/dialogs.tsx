/*
 * Draws the dialog that `opened` names, or none when it is null. The caller owns that choice and
 * takes it back through `onClose`; nothing is remembered here. A number opens the wizard at that
 * step, a word opens one of the repair or removal dialogs, and the props they share are passed on
 * by the spread.
 */
import type { DependencyUpdate } from '#launcher/data/setup.ts';
import { lazySheet } from '#launcher/kit/sheet/lazy-sheet.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { WizardEntry } from './setup-steps.ts';

/**
 * The import sits inside the function so that the wizard's code stays out of the main bundle until
 * it is asked for.
 */
const GameSetupWizard = lazySheet(
  async () => (await import('./wizard/game-setup-wizard.tsx')).GameSetupWizard,
);
const UninstallConfirmModal = lazySheet(
  async () => (await import('./repair/uninstall.tsx')).UninstallConfirmModal,
);
const CleanRepairConfirmModal = lazySheet(
  async () => (await import('./repair/clean-repair.tsx')).CleanRepairConfirmModal,
);
const Il2cppRepairModal = lazySheet(
  async () => (await import('./repair/il2cpp-repair.tsx')).Il2cppRepairModal,
);
const ConflictRecoveryModal = lazySheet(
  async () => (await import('./repair/conflict-recovery.tsx')).ConflictRecoveryModal,
);

/**
 * Steps stay numbers and the rest are words, which lets a `typeof` check alone tell the wizard
 * from the other dialogs.
 */
export type ModDialog = WizardEntry | 'uninstall' | 'clean-repair' | 'il2cpp-repair' | 'conflict-recovery';

export interface ModDialogProps {
  game: CatalogGame;
  onClose: () => void;
}

interface Props extends ModDialogProps {
  /**
   * Undefined while no status is known; the dialogs then get no conflicts, no mod and no game
   * folder.
   */
  status: GameSetupState | undefined;
  depUpdate: DependencyUpdate;
  opened: ModDialog | null;
}

/** What changes a game's mod; each dialog loads when it is first opened. */
export const ModDialogs = ({ status, depUpdate, opened, ...dialog }: Props) => (
  <>
    {typeof opened === 'number' && <GameSetupWizard {...dialog} depUpdate={depUpdate} initialStep={opened} />}
    {opened === 'uninstall' && <UninstallConfirmModal {...dialog} hasGame={Boolean(status?.installPath)} />}
    {opened === 'clean-repair' && <CleanRepairConfirmModal {...dialog} />}
    {opened === 'il2cpp-repair' && <Il2cppRepairModal {...dialog} />}
    {opened === 'conflict-recovery' && (
      <ConflictRecoveryModal
        {...dialog}
        conflicts={status?.conflicts ?? []}
        hasMod={status?.hasMod ?? false}
      />
    )}
  </>
);
