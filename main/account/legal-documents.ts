/*
 * Keeps the legal check of the present sign-in: fetched once when it begins, renewed by a refresh
 * or by an acceptance, and forgotten at log-out. The callers share `check`, and `underWay` lets
 * them join a first request that is still running. Each request notes `generation` before its wait
 * and may store its result only if the number is still the same afterwards.
 */
import type { LegalCheck, LegalStatus } from '#shared/account/legal.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { normalizeLegalStatus, toAcceptedDocuments } from './legal-status.ts';

const LEGAL_CHECK_TIMEOUT_MS = 6000;
const LEGAL_ACCEPT_TIMEOUT_MS = 15_000;
const ACCEPT_PATH = '/api/legal/accept';
const NOTHING_PENDING: LegalStatus = { documents: [], pending: [] };

/** Whether the signed-in streamer has accepted the terms and the privacy policy as they are now. */
export function createLegalDocuments(service: Pick<ServiceClient, 'get' | 'post'>) {
  let user: string | null = null;
  /** Incremented with every change of user, so that a stale response is ignored. */
  let generation = 0;
  let check: LegalCheck = { state: 'none' };
  let underWay: Promise<void> | null = null;

  async function fetchLegalStatus(): Promise<LegalCheck> {
    const answer = await service.get('/api/legal', { timeoutMs: LEGAL_CHECK_TIMEOUT_MS });
    if (!answer.ok) {
      // A 404 means that there is nothing to accept, so it must not show as a failed check.
      return answer.status === 404 ? { state: 'checked', status: NOTHING_PENDING } : { state: 'failed' };
    }
    const status = normalizeLegalStatus(answer.data);
    return status ? { state: 'checked', status } : { state: 'failed' };
  }

  async function fetchFirst(): Promise<void> {
    const mine = generation;
    const fetched = await fetchLegalStatus();
    // `check` and `underWay` belong to a newer sign-in by now, so both are left alone.
    if (mine !== generation) return;
    check = fetched;
    underWay = null;
  }

  function clearLegalSession(): void {
    user = null;
    generation += 1;
    check = { state: 'none' };
    underWay = null;
  }

  return {
    clearLegalSession,

    /** Asks once for each sign-in: a version that is published later must not interrupt a stream. */
    async checkLegalOnSignIn(userId: string): Promise<void> {
      if (userId !== user) clearLegalSession();
      user = userId;
      // Only a completed check is final. After a failure the next call for the same user asks
      // again.
      if (check.state === 'checked') return;
      underWay ??= fetchFirst();
      await underWay;
    },

    async getLegalCheck(): Promise<LegalCheck> {
      // A loop, because a new sign-in may have put another request in place during the wait.
      while (underWay) await underWay;
      return check;
    },

    async refreshLegalStatus(): Promise<LegalCheck> {
      if (user === null) return { state: 'none' };
      const mine = generation;
      const fetched = await fetchLegalStatus();
      if (mine !== generation) return { state: 'failed' };
      // A failed refresh is reported to the caller, but the last completed check stays.
      if (fetched.state === 'checked') check = fetched;
      return fetched;
    },

    async acceptLegalDocuments(list: unknown): Promise<ApiResult<LegalStatus>> {
      const documents = toAcceptedDocuments(list);
      if (!documents.length) return fail('INVALID_INPUT', 'No documents to accept.');
      const mine = generation;
      const answer = await service.post(ACCEPT_PATH, { documents }, { timeoutMs: LEGAL_ACCEPT_TIMEOUT_MS });
      if (!answer.ok) return answer;
      const status = normalizeLegalStatus(answer.data);
      if (!status) return fail('INVALID_RESPONSE', `Unexpected answer from ${ACCEPT_PATH}.`);
      // The number alone is not enough: a call made while nobody is signed in finds it unchanged,
      // too.
      if (mine === generation && user !== null) check = { state: 'checked', status };
      return ok(status);
    },
  };
}

export type LegalDocuments = ReturnType<typeof createLegalDocuments>;
