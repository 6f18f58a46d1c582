/** A browser can't be taught a scheme of its own: content lies on addresses that never leave the machine. */
const SUFFIX = '.kelvori.internal';
export const CONTENT_PATTERN = `https://*${SUFFIX}/*`;

export const contentUrl = (host: string, path: string): string =>
  new URL(path, `https://${host}${SUFFIX}/`).href;

/** The host that `contentUrl` was given; null for an address from elsewhere. */
export function contentHost({ protocol, hostname }: URL): string | null {
  return protocol === 'https:' && hostname.endsWith(SUFFIX) ? hostname.slice(0, -SUFFIX.length) : null;
}
