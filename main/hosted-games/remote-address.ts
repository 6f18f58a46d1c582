import { isSecureAddress } from '#shared/secure-address.ts';
import { resolveApiBaseUrl } from '../service/service-client.ts';

/** Remote games come from the production service, unless the service runs on this machine, as in development. */
export const playAddress = (serviceUrl: string): string => {
  const isHere = serviceUrl.startsWith('http:') && isSecureAddress(serviceUrl);
  return `${isHere ? serviceUrl : resolveApiBaseUrl({})}/play`;
};

const withoutSlashes = (part: string): string => part.replace(/^\/+|\/+$/g, '');

/** Where the service serves a game's page. */
export const composeRemoteGameUrl = (base: string, gameKey: string, entry: string): string =>
  [base.replace(/\/+$/, ''), withoutSlashes(gameKey), withoutSlashes(entry)].filter(Boolean).join('/');

/** Each launch fetches the page afresh; what it loads may come from the cache. */
export function withEntryCacheBust(address: string, token: number): string {
  const url = new URL(address);
  url.searchParams.set('v', String(token));
  return url.href;
}
