/*
 * Fetches the categories for a bug report and submits the finished report, both through the
 * service. The report is posted just as the page sent it, and confirmed shapes the answer.
 */
import type { bugReportRows } from '#shared/channels/bug-report.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { BugReportCategory } from '#shared/support/bug-report.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed, member } from '../service/with-members.ts';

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
  SUBMIT_BUG_REPORT: async (report) => confirmed(await service.post('/api/bug-reports', report)),
});
