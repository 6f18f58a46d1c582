/**
 * A browser can't be taught a scheme of its own: content lies on addresses that never leave the machine. Below
 * "localhost" a page is a secure context without https, under which the local service's pictures would be mixed content.
 */
const SUFFIX = '.kelvori.localhost';
export const CONTENT_PATTERN = `http://*${SUFFIX}/*`;

export const contentUrl = (host: string, path: string): string =>
  new URL(path, `http://${host}${SUFFIX}/`).href;

/** The host that `contentUrl` was given; null for an address from elsewhere. */
export function contentHost({ protocol, hostname }: URL): string | null {
  return protocol === 'http:' && hostname.endsWith(SUFFIX) ? hostname.slice(0, -SUFFIX.length) : null;
}
