import type { CatalogGame } from '#shared/games/catalogue.ts';
import type {
  ConflictRecoveryResult,
  DetectedInstall,
  LaunchResult,
  ModConflict,
  RemovalResult,
  RuntimeRelease,
} from '#shared/games/game-setup.ts';

/** A mod loader that several mods in one game folder share. */
export type SharedRuntimeId = 'ue4ss' | 'bepinex' | 'scripthookv' | 'cleo-redux';

export type InstallInspection = {
  /** The mod is there. */
  installed: boolean;
  /** Its loader is there; true for engines without one. */
  runtimePresent: boolean;
  runtimeManagedByUs: boolean;
  installedVersion?: string;
  runtimeReleaseId?: string | null;
  runtimeBaselineRequired?: boolean;
  runtimeNeedsRepair?: boolean;
  conflicts?: ModConflict[];
  il2cppInteropStale?: boolean;
};

export type ModInstallResult = { success: true; filesWritten: number; reaped?: number; reapFailed?: number };

/**
 * What one engine can do with its games on this machine. Unsupported operations are absent, so callers check for them.
 * Operations that change files stop when the signal is aborted, and check it before each write; their errors are
 * messages for the streamer.
 */
export interface EngineHandler {
  /** In the order of preference. */
  detect?(game: CatalogGame): Promise<DetectedInstall[]>;
  inspect?(folder: string, game: CatalogGame): Promise<InstallInspection>;
  /** The folder of games that need no detection. */
  resolvePath?(game: CatalogGame): string;
  /** Absent or null: the game has none. */
  sharedRuntimeFor?(game: CatalogGame): SharedRuntimeId | null;
  /** Null when the folder is the game's, else a message for the streamer. */
  validateInstallPath?(folder: string, game: CatalogGame): string | null;
  isUnsupportedStoreCopy?(folder: string, game: CatalogGame): boolean;
  ensureRuntime?(folder: string, game: CatalogGame, signal: AbortSignal): Promise<void>;
  installMod?(folder: string, game: CatalogGame, signal: AbortSignal): Promise<ModInstallResult>;
  uninstall?(folder: string, game: CatalogGame, signal: AbortSignal): Promise<RemovalResult>;
  recoverConflicts?(folder: string, game: CatalogGame, signal: AbortSignal): Promise<ConflictRecoveryResult>;
  /** Deletes what the loader generated for an older version of the game; it regenerates it at the next start. */
  wipeIl2cppGenerated?(folder: string, signal: AbortSignal): Promise<void>;
  deepClean?(folder: string, game: CatalogGame, signal: AbortSignal): Promise<RemovalResult>;
  launch?(folder: string, game: CatalogGame): Promise<LaunchResult>;
  openFolder?(folder: string, game: CatalogGame): Promise<void>;
  fetchRuntimeLatest?(game: CatalogGame): Promise<RuntimeRelease | null>;
}
