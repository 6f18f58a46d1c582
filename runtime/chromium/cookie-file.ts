import { readJson, writeJsonAtomic } from '#node/files.ts';
import type { Clock } from '#shared/clock.ts';
import type { Cookie } from '../runtime.ts';

/** Where a web session keeps its cookies. */
export interface CookieStore {
  read(url: string): Promise<Cookie[]>;
  write(url: string, cookies: Cookie[]): Promise<void>;
  remove(url: string, name: string): Promise<void>;
}

/** Cookies by origin and name. A port counts too: a game's mod on this machine must not see the sign-in. */
type Jar = Record<string, Record<string, Cookie>>;

/** Those that outlive the process. */
const lasting = (jar: Jar): Jar =>
  Object.fromEntries(
    Object.entries(jar).map(([origin, cookies]) => [
      origin,
      Object.fromEntries(Object.entries(cookies).filter(([, { expiresAt }]) => expiresAt !== undefined)),
    ]),
  );

/**
 * The browser writes its own cookies to the disk only now and then: a sign-in would be lost with a killed process.
 * So the default session's cookies lie in a file of their own.
 */
export function cookieFile(path: string, clock: Clock): CookieStore {
  const reading = readJson(path).catch(() => undefined) as Promise<Jar | undefined>;
  const jar = reading.then((stored) => stored ?? {});
  let saving = Promise.resolve();
  const save = (content: Jar) => {
    saving = saving.catch(() => {}).then(() => writeJsonAtomic(path, lasting(content), { mode: 0o600 }));
    return saving;
  };

  return {
    read: async (url) => Object.values((await jar)[new URL(url).origin] ?? {}).filter(isFresh(clock.now())),
    async write(url, cookies) {
      const content = await jar;
      const { origin } = new URL(url);
      const all = {
        ...content[origin],
        ...Object.fromEntries(cookies.map((cookie) => [cookie.name, cookie])),
      };
      content[origin] = Object.fromEntries(
        Object.entries(all).filter(([, cookie]) => isFresh(clock.now())(cookie)),
      );
      await save(content);
    },
    async remove(url, name) {
      const content = await jar;
      delete content[new URL(url).origin]?.[name];
      await save(content);
    },
  };
}

const isFresh =
  (now: number) =>
  ({ expiresAt }: Cookie) =>
    expiresAt === undefined || expiresAt > now;

/** A "Set-Cookie" line; null when it is none. */
export function parseCookie(line: string, now: number): Cookie | null {
  const [pair = '', ...attributes] = line.split(';');
  const cut = pair.indexOf('=');
  if (cut < 1) return null;
  const attribute = (name: string) =>
    attributes.map((entry) => entry.trim().split('=')).find(([key]) => key?.toLowerCase() === name)?.[1];
  const maxAge = Number(attribute('max-age') ?? Number.NaN);
  const end = Number.isNaN(maxAge) ? Date.parse(attribute('expires') ?? '') : now + maxAge * 1000;
  return {
    name: pair.slice(0, cut).trim(),
    value: pair.slice(cut + 1).trim(),
    ...(Number.isNaN(end) ? {} : { expiresAt: end }),
  };
}
