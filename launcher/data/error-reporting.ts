import type { RendererErrorReport } from '#shared/channels/log.ts';

export const MESSAGE_LIMIT = 2000;
export const STACK_LIMIT = 4000;

/** Fire and forget; a missing bridge must not throw a second error. */
export function sendReport(report: RendererErrorReport): void {
  try {
    window.api.reportError(report);
  } catch {
    // Nowhere left to report to.
  }
}

type Kind = 'error' | 'unhandledrejection';

function reportOf(kind: Kind, error: unknown, message?: string): RendererErrorReport {
  const text = message || (error instanceof Error ? error.message : String(error));
  const report: RendererErrorReport = { kind, message: text.slice(0, MESSAGE_LIMIT) };
  if (error instanceof Error && error.stack) report.stack = error.stack.slice(0, STACK_LIMIT);
  return report;
}

/** Install first, so that errors during start-up are reported too. */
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
