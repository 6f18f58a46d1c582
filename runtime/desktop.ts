import type { AppWindow, Rectangle } from './app-window.ts';

/** What the application asks of the system around its windows. */
export interface Desktop {
  /** Asks in the system's own way; resolves to the index of the pressed button (`cancel` when it was closed). */
  ask(question: Question, parent?: AppWindow): Promise<number>;
  /** The chosen paths; none when it was cancelled. */
  chooseFiles(options: FileChoice, parent?: AppWindow): Promise<string[]>;
  /** Completes when a paste would give the text; fails when the system refused it. */
  writeClipboard(text: string): Promise<void>;
  /** Hands an address to the system. */
  openExternal(url: string): Promise<void>;
  /** Opens a file or folder with the system; fails with the system's words. */
  openPath(path: string): Promise<void>;
  /** Null where the system offers no encryption for this user. */
  readonly secrets: Secrets | null;
  primaryDisplay(): Promise<Display>;
  /** A JPEG no wider than that; null when the bytes are no picture. `quality` goes from 0 to 100. */
  thumbnail(picture: Uint8Array, maxWidth: number, quality: number): Promise<Uint8Array | null>;
}

export type Question = {
  title: string;
  message: string;
  buttons: string[];
  defaultButton: number;
  cancel: number;
};

export type FileChoice = {
  title: string;
  defaultPath?: string;
  /** Folders are chosen, not files. */
  folders?: boolean;
  several?: boolean;
  filters?: { name: string; extensions: string[] }[];
};

export interface Secrets {
  encrypt(text: string): Uint8Array;
  decrypt(data: Uint8Array): string;
}

/** `workArea` leaves out task bar and docks. */
export type Display = Rectangle & { workArea: Rectangle };
