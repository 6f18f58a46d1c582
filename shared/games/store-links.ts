export const STORE_LINK_KEYS = ['steam', 'epic', 'xbox', 'website'] as const;

const MAX_LINK_LENGTH = 2048;

/** The link, if the interface may show it: nothing in front of the host can pass for another one. */
export function trustedStoreUrl(raw: unknown): string | null {
  if (typeof raw !== 'string') return null;
  const link = raw.trim();
  const isTrusted =
    link.length <= MAX_LINK_LENGTH && URL.canParse(link) && /^https:\/\/[^/?#@\\\s]+(?:[/?#]|$)/i.test(link);
  return isTrusted ? link : null;
}
