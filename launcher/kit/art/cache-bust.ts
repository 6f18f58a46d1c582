/** The same URL with a parameter that bypasses caches. */
export function cacheBust(url: string): string {
  const [address = '', ...fragment] = url.split('#');
  const separator = address.includes('?') ? '&' : '?';
  return [`${address}${separator}cb=${Date.now()}`, fragment.join('#')].filter(Boolean).join('#');
}
