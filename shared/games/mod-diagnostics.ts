import type { FlagValues } from '../account/feature-flags.ts';

export type SmartAppControlState = 'off' | 'on' | 'evaluation' | null;

/**
 * Why a mod doesn't answer although its game runs. "blocked": its loader is in place and didn't run; "crashed": it ran.
 */
export type InjectionVerdict = 'crashed' | 'loader-disabled' | 'blocked' | 'unknown';

export type InjectionProbe = {
  loaderPresent: boolean;
  /** Null: it has no switch. */
  loaderEnabled: boolean | null;
  ranThisSession: boolean | null;
  /** Windows takes the files for downloaded ones. */
  markOfTheWeb: boolean | null;
  verdict: InjectionVerdict;
};

export type InjectionState = {
  /** Null: it can't be told. */
  gameRunning: boolean | null;
  verdict: InjectionVerdict | null;
  gameStart: number | null;
  smartAppControl: SmartAppControlState;
  /** Files of the game folder that Windows kept from loading since the game's start. */
  blockedFiles: string[];
};

/** A game that the streamer's report is about. */
export type DiagnosticsRequest = {
  gameId: string;
  name: string;
  /** Null: the game needs no mod. */
  slug: string | null;
  engine: string;
  port: number | null;
  modSlug: string | null;
  modFileUrl: string | null;
};

export type ModBridgeProbe = {
  reachable: boolean;
  reportedSlug: string | null;
  slugMatches: boolean | null;
  modVersion: string | null;
  buildOrigin: string | null;
  error: string | null;
  degradedReason: string | null;
};

export type DiagnosisCode =
  | 'wrong-build'
  | 'healthy'
  | 'not-installed'
  | 'files-damaged'
  | 'game-not-running'
  | 'update-available'
  | 'mod-unreachable'
  | 'smart-app-control'
  | 'injection-blocked'
  | 'loader-disabled'
  | 'mod-crashed'
  | 'mod-not-loading';

export type GameDiagnosis = Pick<DiagnosticsRequest, 'gameId' | 'name' | 'slug' | 'engine'> & {
  gameRunning: boolean | null;
  install: {
    installed: boolean;
    path: string | null;
    distributor: 'xbox' | 'epic' | 'steam' | 'manual' | null;
    sourceMatchesCatalog: boolean | null;
    footprint: {
      installed: boolean;
      hasFootprint: boolean;
      ownedFileCount: number;
      missingFiles: string[];
      modifiedFiles: string[];
    };
    runtime: { id: string; managedByUs: boolean; fingerprintPresent: boolean } | null;
  };
  modBridge: ModBridgeProbe;
  injection: InjectionProbe | null;
  smartAppControl: { state: SmartAppControlState; blockedFiles: string[] } | null;
  diagnosis: { code: DiagnosisCode; severity: 'info' | 'warn' | 'fault' };
};

/** What a bug report brings along. Names, addresses and tokens are taken out before it leaves the machine. */
export type ModDiagnosticsBundle = {
  schemaVersion: 1;
  collectedAt: string;
  app: { version: string; platform: string; arch: string };
  games: GameDiagnosis[];
  logs: { sessionId: string | null; recent: { level: string; message: string; timestamp: string }[] };
  featureFlags: { revision: string | null; flags: FlagValues };
  system: { smartAppControl: SmartAppControlState };
};
