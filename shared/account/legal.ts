/** In the order in which they are shown. */
export const LEGAL_DOCUMENT_IDS = ['terms', 'privacy'] as const;
export type LegalDocumentId = (typeof LEGAL_DOCUMENT_IDS)[number];

export type LegalDocument = { id: LegalDocumentId; version: string; accepted: boolean };
/** Every pending id has its document. */
export type LegalStatus = { documents: LegalDocument[]; pending: LegalDocumentId[] };

/** "none": nobody is signed in. "failed": nothing is known, and nobody is kept out for it. */
export type LegalCheck = { state: 'none' } | { state: 'checked'; status: LegalStatus } | { state: 'failed' };

export type AcceptedDocument = Pick<LegalDocument, 'id' | 'version'>;
