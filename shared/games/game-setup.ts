import type { TextKey } from '../text-key.ts';

/** What the setup screens are told of a game on this machine. */

export type InstallSource = 'steam' | 'epic' | 'xbox' | 'rockstar';

export type DetectedInstall = {
  gameId: string;
  path: string;
  /** "Steam", "Epic Games" … */
  label: string;
  /** Absent: Steam. */
  source?: InstallSource;
  /** Short words under the install: "mod installed". */
  details: string[];
};

export type InstallCandidate = Omit<DetectedInstall, 'gameId' | 'source'> & { source: InstallSource };

/** Somebody else's files that keep our mod from loading. */
export type ModConflict = {
  code: string;
  /** "upcoming": only once our own files are there. */
  severity: 'blocking' | 'upcoming';
  title: TextKey;
  detail: TextKey;
  /** Fills the names in braces in `detail`. */
  detailParams: { [name: string]: string };
  /** Relative to the install folder, with "/". */
  paths: string[];
  recoverable: boolean;
  recoveryNotice?: TextKey;
};

/** Paths relative to the install folder. */
export type RemovalResult = { removed: string[]; failed: string[] };

export type UninstallResult = RemovalResult & {
  /** The streamer's files that still lie in the backup folders, relative to the install folder. */
  setAside: string[];
};

export type ConflictRecoveryResult = {
  status: 'complete' | 'partial';
  quarantined: string[];
  failed: string[];
  /** Relative to the install folder; null when nothing was moved. */
  backupPath: string | null;
  repairFailed: boolean;
};

export type RuntimeRelease = { releaseId: string; displayVersion: string };
export type LaunchResult = { success: true };

export type GameSetupState = {
  installPath: string | null;
  /** "manual": chosen by hand; "fixed": the engine has one folder for the game. */
  installSource: InstallSource | 'manual' | 'fixed' | null;
  /** The folder came from the install record, not from a search. */
  installPathRecorded: boolean;
  detectedInstalls: InstallCandidate[];
  hasDependencies: boolean;
  runtimeManagedByUs: boolean;
  hasMod: boolean;
  modVersion: string | null;
  modSourceHash: string | null;
  dependency: { installedReleaseId: string | null; baselineRequired: boolean; needsRepair: boolean } | null;
  conflicts: ModConflict[];
  il2cppInteropStale?: boolean;
  /** Something of our mod is there, but its game has gone, or another part of the mod. */
  modLeftBehind?: boolean;
};
