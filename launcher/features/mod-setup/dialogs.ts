import type { ComponentType } from 'react';
import type { DependencyUpdate } from '#launcher/data/setup.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { ModConflict } from '#shared/games/game-setup.ts';

/** Where the wizard begins: 1 finds the game, 2 installs the mod loader, 3 the mod. */
export type WizardEntry = 1 | 2 | 3;

interface OfGame {
  gameId: string;
  gameName: string;
  onClose: () => void;
}

interface ModDialogs {
  GameSetupWizard: {
    game: CatalogGame;
    depUpdate: DependencyUpdate;
    initialStep: WizardEntry;
    onClose: () => void;
  };
  UninstallConfirmModal: { game: CatalogGame; onClose: () => void; onUninstalled: () => void };
  CleanRepairConfirmModal: OfGame & { engine: string | null; onRepaired: () => void };
  Il2cppRepairModal: OfGame & { onRepaired: () => void };
  ConflictRecoveryModal: OfGame & { conflicts: readonly ModConflict[]; onRecovered: () => void };
}

/** What changes a game's mod. Where a dialog is missing, nothing that would open it is drawn. */
export const modDialogs: { readonly [K in keyof ModDialogs]?: ComponentType<ModDialogs[K]> } = {};
