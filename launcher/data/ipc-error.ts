import type { SettingsRefusal } from '#shared/app/settings.ts';
import type { IpcResult } from '#shared/result.ts';
import { plainWords } from './error-words.ts';

/** A failed answer of the main process, for views that branch on its code. Its `message` is in plain words. */
export class IpcError extends Error {
  override readonly name = 'IpcError';
  constructor(
    readonly code: string,
    /** The main process's own words, for the log and the technical details. */
    readonly detail: string,
    readonly requestId?: string,
  ) {
    super(plainWords({ code, message: detail }));
  }
}

/** Device settings report failures in a shape of their own. */
export type Answer<T> = IpcResult<T> | SettingsRefusal;

export function unwrapIpc<T>(result: Answer<T>): T {
  if (result.ok) return result.data;
  if ('error' in result) throw new IpcError(result.error.code, result.error.message);
  throw new IpcError(result.code, result.message, result.requestId);
}

export const isUnauthorized = (error: unknown): boolean =>
  error instanceof IpcError && error.code === 'UNAUTHORIZED';

/** Failures of the service rather than of the request. */
export const TRANSIENT_CODES: readonly string[] = [
  'NETWORK_ERROR',
  'SERVER_ERROR',
  'INTERNAL_ERROR',
  'DB_ERROR',
  'SERVICE_UNAVAILABLE',
];
/** A retry may succeed. */
export const isTransient = (error: unknown): boolean =>
  error instanceof IpcError && TRANSIENT_CODES.includes(error.code);
