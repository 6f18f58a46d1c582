export type Rectangle = { x: number; y: number; width: number; height: number };

/** How long a page may take to leave. */
export const LEAVE_LIMIT_MS = 1000;

export interface WindowOptions {
  url: string;
  title: string;
  /** The window keeps its title, whatever its page is called. */
  fixedTitle?: boolean;
  /** The page's size; the frame comes on top of it. */
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  /** Fills the screen from the beginning, without a frame. */
  fullScreen?: boolean;
  /** Behind the page, as long as it has drawn nothing. */
  background?: string;
  /** Opened hidden; `show` follows. */
  hidden?: boolean;
  /** Gives the page the object that reaches the main process: the launcher's table, or another built script. */
  bridge?: 'launcher' | { script: string };
  /** The web session in which the page lives; the default one when left out. */
  partition?: string;
  /** Caption buttons over the page's own bar. */
  titleBarOverlay?: { color: string; symbolColor: string; height: number };
  /** Over everything else, transparent, and never in the way of the mouse. */
  overlay?: boolean;
  /** The only address below which the page may go by itself; whatever else it opens arrives as "open-link". */
  staysIn?: string;
}

export interface AppWindow {
  isOpen(): boolean;
  /** Sends a push; a window that is closed or closing is skipped. */
  send(channel: string, payload: unknown): void;
  /** Also brings back a page that crashed or hangs. Fails when the address can't be loaded. */
  load(url: string): Promise<void>;
  reload(): Promise<void>;
  /** Ends the page's process, even when it hangs; "gone" follows. */
  endPage(): void;
  /** With the focus, unless it is an overlay. */
  show(): void;
  hide(): void;
  isVisible(): boolean;
  /** Restores a minimised window and brings it to the front. */
  focus(): void;
  setBounds(bounds: Rectangle): void;
  /** Fills the screen; the present bounds are those to which the window returns. */
  maximize(): void;
  /** Its page isn't asked. */
  close(): void;
  /** As the system's own button closes it: the page may send what it has to first. One that hangs is closed all the same. */
  leave(): void;
  on<E extends keyof WindowEvents>(event: E, listener: (payload: WindowEvents[E]) => void): () => void;
}

export type WindowEvents = {
  closed: undefined;
  /** A document is on its way to take the page's place: "loaded", "load-failed" or "load-dropped" follows. */
  loading: undefined;
  /** The page has loaded (anew); `status` is the HTTP status of its document. */
  loaded: { status: number };
  'load-failed': { url: string; error: string };
  /** Nothing came of it, and the page is the same as before. */
  'load-dropped': undefined;
  /** The page's process is gone: "crashed", "killed", "oom" … */
  gone: { reason: string; exitCode: number };
  /** Never for a page that is halted in a debugger. */
  unresponsive: undefined;
  responsive: undefined;
  /** The window fills the screen now, or doesn't any more. */
  'full-screen': boolean;
  /** The page wants to open a new window or to leave `staysIn`. */
  'open-link': string;
  /** Console errors of the page, for the log. */
  'console-error': string;
};

/** A rejection reaches the page as one. */
export interface WindowAnswers {
  request(from: AppWindow, channel: string, args: unknown[]): Promise<unknown>;
  notice(from: AppWindow, channel: string, args: unknown[]): void;
}
