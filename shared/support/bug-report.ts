import type { ModDiagnosticsBundle } from '../games/mod-diagnostics.ts';

export type BugReportCategory = { value: string; label: string };

export type BugReportInput = {
  description: string;
  category: string;
  /** The page from which it is sent. */
  source: string;
  /** Only when the streamer has agreed. */
  diagnostics?: ModDiagnosticsBundle;
};
