import type { bugReportRows } from '#shared/channels/bug-report.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import { ok } from '#shared/result.ts';
import type { BugReportCategory } from '#shared/support/bug-report.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { member } from './member.ts';

export const bugReportChannels = ({
  service,
}: {
  service: Pick<ServiceClient, 'get' | 'post'>;
}): HandlersOf<typeof bugReportRows> => ({
  GET_BUG_REPORT_CATEGORIES: async () =>
    member(
      'categories',
      await service.get<{ categories: BugReportCategory[] }>('/api/bug-report-categories'),
    ),
  async SUBMIT_BUG_REPORT(report) {
    const answer = await service.post('/api/bug-reports', report);
    return answer.ok ? ok({ success: true }) : answer;
  },
});
