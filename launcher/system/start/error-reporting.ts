/** One failure of the interface, for the session log. */
export interface ErrorReport {
  kind: 'error' | 'unhandledrejection';
  message: string;
  stack?: string;
  source?: string;
}

export const MESSAGE_LIMIT = 2000;
export const STACK_LIMIT = 4000;

/** Nobody waits for an answer, and a bridge that isn't there is no second failure. */
export function sendReport(report: ErrorReport): void {
  try {
    const bridge = (globalThis as { api?: { reportError?: (report: ErrorReport) => void } }).api;
    bridge?.reportError?.(report);
  } catch {
    // There is nobody left to tell.
  }
}

function reportOf(kind: ErrorReport['kind'], error: unknown, message?: string): ErrorReport {
  const text = message || (error instanceof Error ? error.message : String(error));
  const report: ErrorReport = { kind, message: text.slice(0, MESSAGE_LIMIT) };
  if (error instanceof Error && error.stack) report.stack = error.stack.slice(0, STACK_LIMIT);
  return report;
}

/** Comes first of all, so that the start itself is watched. */
export function installRendererErrorReporting(): void {
  window.addEventListener('error', ({ error, message, filename, lineno, colno }) => {
    if (!error && !message) return;
    const report = reportOf('error', error, message);
    if (filename) report.source = `${filename}:${lineno}:${colno}`;
    sendReport(report);
  });
  window.addEventListener('unhandledrejection', ({ reason }) =>
    sendReport(reportOf('unhandledrejection', reason)),
  );
}
