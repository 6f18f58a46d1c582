let loopbackIsTrusted = false;

/**
 * A build that runs from its sources talks to a service on this machine, without certificates. Both processes say so
 * once, at start.
 */
export const trustLoopback = (trusted: boolean): void => {
  loopbackIsTrusted = trusted;
};

/** Stream pages come here, too, and the browsers of older broadcasting programs lack `URL.canParse`. */
function parseAddress(address: string | URL): URL | null {
  try {
    return new URL(address);
  } catch {
    return null;
  }
}

/** What the application may load sounds, pictures and downloads from. */
export function isSecureAddress(address: string | URL): boolean {
  const url = parseAddress(address);
  if (!url) return false;
  if (url.protocol === 'https:') return true;
  return loopbackIsTrusted && url.protocol === 'http:' && url.hostname === '127.0.0.1';
}

/** A service on this machine stands in for every place that the application otherwise reaches without the service. */
export const hasStandIns = (serviceUrl: string): boolean =>
  serviceUrl.startsWith('http:') && isSecureAddress(serviceUrl);
