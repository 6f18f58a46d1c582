/*
 * Serves a cookie store from the browser's own cookies over its root connection. Reading and
 * removing fetch all cookies and pick those that fit the address, while writing hands the address
 * over with each cookie. The store counts time in milliseconds and the browser in seconds, so
 * expiry is converted both ways.
 */
import type { Protocol } from 'puppeteer-core';
import type { Browser } from './browser.ts';
import type { CookieStore } from './cookie-file.ts';

const SAME_SITE = { strict: 'Strict', lax: 'Lax' } as const;

/** The cookies that the pages of a browser send; the browser starts with the first question. */
export function browserCookies(browser: () => Promise<Browser>): CookieStore {
  const all = async () => {
    const { root } = await browser();
    return (await root.send('Storage.getCookies')).cookies;
  };
  // A leading dot includes subdomains: ".example.org" fits "example.org" and "a.example.org", but
  // not "badexample.org", because the host gets a dot in front, too. Paths match by whole
  // segments: "/shop" fits "/shop/cart", not "/shopping".
  const belongsTo = (url: string) => {
    const { hostname, pathname } = new URL(url);
    return ({ domain, path }: Protocol.Network.Cookie) =>
      (domain.startsWith('.') ? `.${hostname}`.endsWith(domain) : hostname === domain) &&
      (pathname === path || pathname.startsWith(path.endsWith('/') ? path : `${path}/`));
  };

  return {
    // A cookie that lasts only for the session has no positive expiry, and `expiresAt` is then
    // left out.
    read: async (url) =>
      (await all()).filter(belongsTo(url)).map(({ name, value, path, secure, httpOnly, expires }) => ({
        name,
        value,
        path,
        secure,
        httpOnly,
        ...(expires > 0 ? { expiresAt: expires * 1000 } : {}),
      })),
    async write(url, cookies) {
      const { root } = await browser();
      await root.send('Storage.setCookies', {
        cookies: cookies.map(({ expiresAt, sameSite, ...cookie }) => ({
          ...cookie,
          url,
          ...(expiresAt === undefined ? {} : { expires: expiresAt / 1000 }),
          ...(sameSite ? { sameSite: SAME_SITE[sameSite] } : {}),
        })),
      });
    },
    async remove(url, name) {
      const { root } = await browser();
      // Several cookies can share a name under different paths or domains; each one that fits the
      // address is ended with its own path and domain.
      const found = (await all()).filter(belongsTo(url)).filter((cookie) => cookie.name === name);
      // The past ends a cookie; the browser itself offers no other way to take away a single one.
      await root.send('Storage.setCookies', {
        cookies: found.map(({ name, path, domain, secure }) => ({
          name,
          path,
          domain,
          secure,
          value: '',
          expires: 1,
        })),
      });
    },
  };
}
