/*
 * Puts a cookie store around the global `fetch`: the cookies for an address go out with the
 * request, and those that the response sets are written back before the caller gets it. What has
 * nothing to do with requests is handed on to the dependencies.
 */
import type { Clock } from '#shared/clock.ts';
import type { WebSession } from '../runtime.ts';
import { dropConnections } from './connections.ts';
import type { CookieStore } from './cookie-file.ts';
import { parseCookie } from './cookie-file.ts';
import { namedFailure } from './network-errors.ts';

interface Dependencies {
  cookies: CookieStore;
  clock: Clock;
  clearCache: () => Promise<void>;
  allowPermissions: WebSession['allowPermissions'];
}

/**
 * Only a request without any response rejects; an error status comes back as a normal response.
 */
const request = (url: string, init: RequestInit) =>
  fetch(url, init).catch((error) => Promise.reject(namedFailure(error)));

/** Requests of the main process, with the session's cookies. */
export function createWebSession({ cookies, clock, clearCache, allowPermissions }: Dependencies): WebSession {
  return {
    async fetch(url, init = {}) {
      // Here cookies are neither sent nor stored.
      if (init.credentials === 'omit') return request(url, init);
      const headers = new Headers(init.headers);
      const present = await cookies.read(url);
      // Stored cookies replace a cookie header of the caller's; with none stored, that header
      // stays.
      if (present.length)
        headers.set('cookie', present.map(({ name, value }) => `${name}=${value}`).join('; '));
      const response = await request(url, { ...init, headers });
      const received = response.headers
        .getSetCookie()
        .map((line) => parseCookie(line, clock.now()))
        .filter((cookie) => cookie !== null);
      // After a redirect the cookies belong to the address that answered last, not to the one
      // asked for.
      if (received.length) await cookies.write(response.url || url, received);
      return response;
    },
    hasCookie: async (url, name) => (await cookies.read(url)).some((cookie) => cookie.name === name),
    setCookie: (url, cookie) => cookies.write(url, [cookie]),
    removeCookie: cookies.remove,
    clearCache,
    dropConnections,
    allowPermissions,
  };
}
