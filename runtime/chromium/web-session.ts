import { readJson, writeJsonAtomic } from '#node/files.ts';
import type { WebSession } from '../runtime.ts';

interface Cookie {
  value: string;
  expiresAt: number;
}
/** Cookies by origin and name. A port counts too: a game's mod on this machine must not see the sign-in. */
type Jar = Record<string, Record<string, Cookie>>;

function parseCookie(line: string, now: number): [string, Cookie] | null {
  const [pair = '', ...attributes] = line.split(';');
  const cut = pair.indexOf('=');
  if (cut < 1) return null;
  const attribute = (name: string) =>
    attributes.map((entry) => entry.trim().split('=')).find(([key]) => key?.toLowerCase() === name)?.[1];
  const maxAge = attribute('max-age');
  const expires = attribute('expires');
  const expiresAt = maxAge
    ? now + Number(maxAge) * 1000
    : expires
      ? Date.parse(expires)
      : Number.MAX_SAFE_INTEGER;
  return [pair.slice(0, cut).trim(), { value: pair.slice(cut + 1).trim(), expiresAt }];
}

/**
 * The browser writes its own cookies to the disk only now and then: a sign-in would be lost with a killed process.
 * So the session's requests go out from here, and its cookies lie in a file of their own.
 */
export async function openWebSession(path: string): Promise<WebSession> {
  const jar = ((await readJson(path).catch(() => undefined)) ?? {}) as Jar;

  let saving = Promise.resolve();
  const save = () => {
    saving = saving.catch(() => {}).then(() => writeJsonAtomic(path, jar, { mode: 0o600 }));
    return saving;
  };
  const cookiesOf = (url: string) =>
    Object.entries(jar[new URL(url).origin] ?? {}).filter(([, { expiresAt }]) => expiresAt > Date.now());

  return {
    async fetch(url, init = {}) {
      const headers = new Headers(init.headers);
      const cookies = cookiesOf(url).map(([name, { value }]) => `${name}=${value}`);
      if (cookies.length) headers.set('cookie', cookies.join('; '));
      const response = await fetch(url, { ...init, headers });
      const received = response.headers
        .getSetCookie()
        .map((line) => parseCookie(line, Date.now()))
        .filter((cookie) => cookie !== null);
      if (received.length) {
        const { origin } = new URL(response.url || url);
        jar[origin] = { ...jar[origin], ...Object.fromEntries(received) };
        await save();
      }
      return response;
    },
    hasCookie: async (url, name) => cookiesOf(url).some(([key]) => key === name),
    async removeCookie(url, name) {
      delete jar[new URL(url).origin]?.[name];
      await save();
    },
  };
}
