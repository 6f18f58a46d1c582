import { queryOptions, useQuery } from '@tanstack/react-query';
import type { AcceptedDocument, LegalCheck, LegalStatus } from '#shared/account/legal.ts';
import { api } from './api.ts';
import { legalKeys } from './query-keys.ts';

export const LEGAL_VERSION_MISMATCH = 'LEGAL_VERSION_MISMATCH';

const legalOpts = {
  /** Fetched once per sign-in, so that newly published terms don't interrupt a stream. */
  check: (userId: string) =>
    queryOptions({
      queryKey: legalKeys.check(userId),
      queryFn: (): Promise<LegalCheck> => api.getLegalCheck().catch(() => ({ state: 'failed' })),
      staleTime: Number.POSITIVE_INFINITY,
      gcTime: Number.POSITIVE_INFINITY,
      retry: false,
      refetchOnMount: false,
      refetchOnReconnect: false,
    }),
};

export const useLegalCheck = (userId: string | null) =>
  useQuery({ ...legalOpts.check(userId ?? ''), enabled: userId !== null });

export const pendingLegalDocuments = ({ documents, pending }: LegalStatus): AcceptedDocument[] =>
  pending.flatMap((wanted) =>
    documents.flatMap(({ id, version }) => (id === wanted ? [{ id, version }] : [])),
  );
