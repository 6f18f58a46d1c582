import type { AppWindow, WindowAnswers, WindowOptions } from './app-window.ts';
import type { Desktop } from './desktop.ts';
import type { Updater } from './updater.ts';
import type { WebSession } from './web-session.ts';

export type { AppWindow, Rectangle, WindowAnswers, WindowEvents, WindowOptions } from './app-window.ts';
export type { Desktop, Display, FileChoice, Question, Secrets } from './desktop.ts';
export type { Updater, UpdaterEvents } from './updater.ts';
export type { Cookie, WebSession } from './web-session.ts';

/**
 * What the application needs of a desktop. Everything that differs between the streamer's own runtime and a browser
 * that drives the same pages stands behind this interface.
 */
export interface Runtime extends ProcessLife, WebContent, Windows, Desktop {
  /** For people: "Chromium 156". */
  readonly name: string;
  /** False for a build that runs from its source folder. */
  readonly isPackaged: boolean;
  readonly folders: { userData: string; temp: string; documents: string; resources: string };
  /** The system's language tag. */
  readonly locale: string;
  /** Null where the build can't replace itself. */
  readonly updater: Updater | null;

  on<E extends keyof RuntimeEvents>(event: E, listener: (payload: RuntimeEvents[E]) => void): () => void;
}

export interface ProcessLife {
  /**
   * Claims the machine for this process, before anything is opened. False: another one runs and has been told of
   * this start's arguments; this process must end.
   */
  claimSingleInstance(onSecondStart: (args: readonly string[]) => void): Promise<boolean>;
  /** Makes links of this scheme open the application; they arrive as arguments of a (second) start or by event. */
  registerLinkScheme(scheme: string): void;
  /** Completes when windows can be opened. */
  ready(): Promise<void>;
  /**
   * Ends the process. The runtime never does so by itself: every wish to quit (last window closed, the system,
   * Ctrl+C) arrives as the event "quit-requested", and the application answers with this when it is done.
   */
  exit(code: number): Promise<void>;
  /** The system shuts down or logs the user off, and doesn't wait for long. */
  readonly isSystemEnding: boolean;
  /** Starts the application again after `exit`, with these arguments in place of its present ones. */
  relaunch(args?: readonly string[]): void;
}

export interface WebContent {
  /** The default web session: it holds the sign-in as a cookie. */
  readonly web: WebSession;
  /** A web session of its own, with its own cookies and storage; "persist:" names outlive the process. */
  partition(name: string): WebSession;
  /** The address under which a page finds a file of served content. Never built or compared by hand. */
  contentUrl(host: string, path: string): string;
  /** Serves a folder's files under `contentUrl(host, …)`, with these headers beside their type. */
  serveContent(host: string, folder: string, headers?: Record<string, string>): void;
}

export interface Windows {
  /** Completes when the window is there. Its page loads next: a listener added at once misses no event. */
  openWindow(options: WindowOptions): Promise<AppWindow>;
  windows(): AppWindow[];
  /** Who answers what the windows' bridges ask. */
  answerWindows(answers: WindowAnswers): void;
}

export type RuntimeEvents = {
  'quit-requested': undefined;
  'all-windows-closed': undefined;
  /** The machine woke from sleep. */
  resume: undefined;
  /** One of the application's windows got the focus. */
  focus: AppWindow;
  /** A link of the registered scheme, where the system doesn't hand it over as a start argument. */
  link: string;
};
