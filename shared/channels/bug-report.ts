import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { BugReportCategory, BugReportInput } from '../support/bug-report.ts';
import { answers, request } from './row.ts';

/** The diagnostics go out as they were shown to the streamer. */
const report = z.looseObject({
  description: z.string(),
  category: z.string(),
  source: z.string(),
}) as z.ZodType<BugReportInput, BugReportInput>;

export const bugReportRows = {
  GET_BUG_REPORT_CATEGORIES: request(
    'bug-report:get-categories',
    'getBugReportCategories',
    [],
    answers<IpcResult<BugReportCategory[]>>(),
  ),
  SUBMIT_BUG_REPORT: request(
    'bug-report:submit',
    'submitBugReport',
    [report],
    answers<IpcResult<{ success: true }>>(),
  ),
};
