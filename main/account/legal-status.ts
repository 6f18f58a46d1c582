import type { AcceptedDocument, LegalDocument, LegalDocumentId, LegalStatus } from '#shared/account/legal.ts';
import { LEGAL_DOCUMENT_IDS } from '#shared/account/legal.ts';
import { isRecord } from '#shared/is-record.ts';

function toDocument(value: unknown): LegalDocument | null {
  if (!isRecord(value)) return null;
  const id = LEGAL_DOCUMENT_IDS.find((known) => known === value.id);
  const { version, accepted } = value;
  return id && typeof version === 'string' && version ? { id, version, accepted: accepted === true } : null;
}

/** Parses the service's response; null when it is malformed. */
export function normalizeLegalStatus(data: unknown): LegalStatus | null {
  if (!isRecord(data) || !Array.isArray(data.documents) || !Array.isArray(data.pending)) return null;
  const documents = new Map<LegalDocumentId, LegalDocument>();
  for (const entry of data.documents) {
    const document = toDocument(entry);
    // The first valid entry of an id wins: version 2 followed by version 3 gives 2.
    if (document && !documents.has(document.id)) documents.set(document.id, document);
  }
  const listed: unknown[] = data.pending;
  const pending = LEGAL_DOCUMENT_IDS.filter((id) => listed.includes(id));
  // Unknown pending ids are dropped above, but a known one without a valid document makes the
  // whole answer malformed.
  return pending.every((id) => documents.has(id)) ? { documents: [...documents.values()], pending } : null;
}

/** The valid documents of an untrusted list. */
export const toAcceptedDocuments = (list: unknown): AcceptedDocument[] =>
  (Array.isArray(list) ? list : []).flatMap((entry) => {
    // Whatever the entry says in `accepted` is not passed on.
    const document = toDocument(entry);
    return document ? [{ id: document.id, version: document.version }] : [];
  });
