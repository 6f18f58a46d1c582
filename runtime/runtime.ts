/**
 * What the application needs of a desktop. Everything that differs between the streamer's own runtime and a
 * browser that drives the same pages stands behind this interface.
 */
export interface Runtime {
  /** For people: "Chromium 156". */
  readonly name: string;
  /** False for a build that runs from its source folder. */
  readonly isPackaged: boolean;
  readonly web: WebSession;
  /** The address under which a page finds a file of served content. Never built or compared by hand. */
  contentUrl(host: string, path: string): string;
  /** Serves a folder's files under `contentUrl(host, …)`. */
  serveContent(host: string, folder: string): void;
  openWindow(options: WindowOptions): Promise<AppWindow>;
  windows(): AppWindow[];
  /** Who answers what the windows' bridges ask. */
  answerWindows(answers: WindowAnswers): void;
  /** Hands an address to the system. */
  openExternal(url: string): Promise<void>;
  onAllWindowsClosed(listener: () => void): void;
  /** Closes every window and frees what the runtime holds. */
  stop(): Promise<void>;
}

/** The application's default web session: it holds the sign-in as a cookie. */
export interface WebSession {
  fetch(url: string, init?: RequestInit): Promise<Response>;
  hasCookie(url: string, name: string): Promise<boolean>;
  removeCookie(url: string, name: string): Promise<void>;
}

export interface WindowOptions {
  url: string;
  title: string;
  width: number;
  height: number;
  /** Gives the page the object that reaches the main process. */
  bridge: boolean;
}

export interface AppWindow {
  isOpen(): boolean;
  /** Sends a push; a window that is closed or closing is skipped. */
  send(channel: string, payload: unknown): void;
  focus(): Promise<void>;
  close(): Promise<void>;
}

export interface WindowAnswers {
  request(from: AppWindow, channel: string, args: unknown[]): Promise<unknown>;
  notice(from: AppWindow, channel: string, args: unknown[]): void;
}
