import type { legalRows } from '#shared/channels/legal.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { Log } from '#shared/log.ts';
import type { LegalDocuments } from '../account/legal-documents.ts';

interface Operations {
  legal: LegalDocuments;
  log: Log;
}

export const legalChannels = ({ legal, log }: Operations): HandlersOf<typeof legalRows> => ({
  async LEGAL_GET_CHECK() {
    const check = await legal.getLegalCheck();
    const pending = check.state === 'checked' ? check.status.pending : [];
    log('info', 'legal check', { state: check.state, pending });
    return check;
  },
  LEGAL_REFRESH: legal.refreshLegalStatus,
  async LEGAL_ACCEPT(documents) {
    const answer = await legal.acceptLegalDocuments(documents);
    if (!answer.ok) {
      const { code, requestId } = answer;
      log('warn', 'legal accept failed', { code, requestId });
    }
    return answer;
  },
});
