export type UpdatePhase =
  'idle' | 'checking' | 'not-available' | 'available' | 'downloading' | 'downloaded' | 'error';

/** How far the application is with updating itself. */
export type AutoUpdateState = {
  phase: UpdatePhase;
  /** What the last check found. */
  availableVersion: string | null;
  /** 0 to 100. */
  downloadPercent: number;
  lastError: string | null;
  /** Waits for the end of the application, or for the streamer's word. */
  downloadedVersion: string | null;
  /** The last check or download came to nothing. */
  updateFailed: boolean;
  /** An installer refused in the run before this one. */
  installRefused: boolean;
};

/** What the service's version file says beside the running version. */
export type UpdateCheckResult = {
  updateAvailable: boolean;
  latestVersion: string;
  currentVersion: string;
  downloadUrl: string | null;
};
