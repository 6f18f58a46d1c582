import { z } from 'zod';

export const STORE_LINK_KEYS = ['steam', 'epic', 'xbox', 'website'] as const;

/** A link that the interface may show: nothing in front of the host can pass for another one. */
export const storeUrlSchema = z
  .string()
  .trim()
  .max(2048)
  .refine(
    (link) => URL.canParse(link) && /^https:\/\/[^/?#@\\\s]+(?:[/?#]|$)/i.test(link),
    'Store links must be HTTPS URLs without credentials.',
  );
