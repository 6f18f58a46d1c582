import type { AppWindow } from './app-window.ts';

export interface WebSession {
  /**
   * With the session's cookies, which it also keeps up to date, unless `credentials` says "omit". A failure's message
   * names its cause as "net::ERR_…". With `redirect: 'manual'` the answer is the redirect itself.
   */
  fetch(url: string, init?: RequestInit): Promise<Response>;
  hasCookie(url: string, name: string): Promise<boolean>;
  setCookie(url: string, cookie: Cookie): Promise<void>;
  removeCookie(url: string, name: string): Promise<void>;
  clearCache(): Promise<void>;
  /** Drops every pooled connection, so that the next request opens a new one. */
  dropConnections(): Promise<void>;
  /** Decides what pages may use ("speaker-selection", "pointerLock"); without it everything is refused. */
  allowPermissions(decide: (permission: string, window: AppWindow | null) => boolean): void;
}

export type Cookie = {
  name: string;
  value: string;
  /** Epoch milliseconds; without it the cookie ends with the session. */
  expiresAt?: number;
  path?: string;
  secure?: boolean;
  httpOnly?: boolean;
  sameSite?: 'strict' | 'lax';
};
