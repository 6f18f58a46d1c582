import type { RendererErrorReport } from '#shared/channels/log.ts';
import { MESSAGE_LIMIT, STACK_LIMIT, sendReport } from './error-reporting.ts';
import { IpcError, isTransient } from './ipc-error.ts';

export interface ErrorFacts {
  code?: string;
  message: string;
  requestId?: string;
  name?: string;
}

/** Normalises any thrown value. */
export function errorFacts(error: unknown): ErrorFacts {
  if (error instanceof IpcError) {
    const { code, detail: message, requestId } = error;
    return { code, message, requestId };
  }
  return error instanceof Error ? { message: error.message, name: error.name } : { message: String(error) };
}

export function errorLine({ code, name, message }: ErrorFacts): string {
  if (code) return `${code} — ${message}`;
  return name && name !== 'Error' ? `${name}: ${message}` : message;
}

const CONNECTION_RE =
  /ERR_|fetch failed|failed to fetch|network|ECONNREFUSED|ENOTFOUND|ETIMEDOUT|time out|timed out/i;
/** A failed chunk load is not a connection error. */
const CODE_LOADING_RE = /dynamically imported module|ChunkLoadError|Loading chunk/i;

function isConnectionError(error: unknown): boolean {
  if (error instanceof IpcError) return error.code === 'NETWORK_ERROR';
  const { message } = errorFacts(error);
  return !CODE_LOADING_RE.test(message) && CONNECTION_RE.test(message);
}

/** "net" and "server" errors are transient; a "bug" is not. */
export function classifyError(error: unknown): 'net' | 'server' | 'bug' {
  if (isConnectionError(error)) return 'net';
  return isTransient(error) ? 'server' : 'bug';
}

/** Writes an error that a boundary caught to the session log. Never throws. */
export function reportCaughtError(error: unknown, place: string): void {
  const facts = errorFacts(error);
  const request = facts.requestId ? ` (request ${facts.requestId})` : '';
  const report: RendererErrorReport = {
    kind: 'error',
    message: `[${place}] ${errorLine(facts)}${request}`.slice(0, MESSAGE_LIMIT),
    source: place,
  };
  if (error instanceof Error && error.stack) report.stack = error.stack.slice(0, STACK_LIMIT);
  sendReport(report);
}
