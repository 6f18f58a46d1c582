/*
 * Tells which legal documents an account has accepted in their current version, and records new
 * acceptances. Both routes answer through statusOf, so the client gets the same picture after
 * accepting as when it asks.
 */
import { z } from 'zod';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import { signedIn } from './route.ts';

/**
 * The stored accepted field holds a version, while the answer holds a boolean. With version '2'
 * and accepted '1', the document is pending again.
 */
const statusOf = ({ legal }: StoredAccount) => ({
  documents: legal.map(({ id, version, accepted }) => ({ id, version, accepted: accepted === version })),
  pending: legal.filter(({ version, accepted }) => accepted !== version).map(({ id }) => id),
});

export const legalRoutes = [
  signedIn('GET /legal', null, ({ account }) =>
    account.legal.length ? statusOf(account) : notFound('A document to accept'),
  ),

  signedIn(
    'POST /legal/accept',
    z.object({
      documents: z.array(z.object({ id: z.enum(['terms', 'privacy']), version: z.string() })).min(1),
    }),
    ({ service, account, body }) => {
      // Every version is checked before any document is marked, so one mismatch leaves them all as
      // they were.
      const accepted = body.documents.map(({ id, version }) => {
        const document = account.legal.find((other) => other.id === id);
        // An id the account doesn't have gives undefined here and is refused in the same way.
        if (document?.version !== version) {
          return refuse('LEGAL_VERSION_MISMATCH', 'There is a newer version. Please read that one.');
        }
        return document;
      });
      for (const document of accepted) document.accepted = document.version;
      service.store.changed();
      return statusOf(account);
    },
  ),
];
