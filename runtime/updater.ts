/** Present in packaged builds on the streamer's system. */
export interface Updater {
  setFeed(url: string): void;
  /** Downloads what it finds; a downloaded installer also runs when the application quits. */
  check(): Promise<void>;
  /** Whether a downloaded installer is there and whole. */
  isReady(): Promise<boolean>;
  /** Ends the process as `exit` does, installs silently and starts again. Throws when the installer refuses. */
  quitAndInstall(): void;
  /** This end of the application installs nothing; the next one may. */
  putOff(): void;
  on<E extends keyof UpdaterEvents>(event: E, listener: (payload: UpdaterEvents[E]) => void): () => void;
}

export type UpdaterEvents = {
  checking: undefined;
  available: { version: string };
  'not-available': undefined;
  progress: { percent: number; bytesPerSecond: number };
  downloaded: { version: string };
  error: { message: string; stack?: string };
};
