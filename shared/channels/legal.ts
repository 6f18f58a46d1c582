/*
 * Reads, refreshes and accepts the legal documents. The first two answer a bare LegalCheck;
 * accepting wraps its answer in an IpcResult and takes a list that the schema leaves unchecked.
 */
import type { AcceptedDocument, LegalCheck, LegalStatus } from '../account/legal.ts';
import type { IpcResult } from '../result.ts';
import { answers, request, unchecked } from './row.ts';

export const legalRows = {
  LEGAL_GET_CHECK: request('legal:get-check', 'getLegalCheck', [], answers<LegalCheck>()),
  LEGAL_REFRESH: request('legal:refresh', 'refreshLegalStatus', [], answers<LegalCheck>()),
  LEGAL_ACCEPT: request(
    'legal:accept',
    'acceptLegal',
    [unchecked<AcceptedDocument[]>()],
    answers<IpcResult<LegalStatus>>(),
  ),
};
