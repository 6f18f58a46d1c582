import { WEBSITE_URL } from '#launcher/kit/product-links.mjs';
import type { LegalDocumentId } from '#shared/account/legal.ts';
import { LEGAL_DOCUMENT_IDS } from '#shared/account/legal.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';

export const LEGAL_PAGES = LEGAL_DOCUMENT_IDS;

export const LEGAL_COPY: Record<LegalDocumentId, { title: TextKey; blurb: TextKey }> = {
  terms: {
    title: textKey('Terms of Service'),
    blurb: textKey('What you agree to when you use Kelvori.'),
  },
  privacy: {
    title: textKey('Privacy Policy'),
    blurb: textKey('What we collect and how we use it.'),
  },
};

export const LEGAL_URLS: Record<LegalDocumentId, string> = {
  terms: `${WEBSITE_URL}/terms/`,
  privacy: `${WEBSITE_URL}/privacy/`,
};

/** As people write it. */
export const legalAddress = (id: LegalDocumentId): string => LEGAL_URLS[id].replace(/^https?:\/\//, '');
