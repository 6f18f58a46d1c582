import type { IpcResult } from '#shared/result.ts';

/** A failed answer of the main process, for views that branch on its code. */
export class IpcError extends Error {
  override readonly name = 'IpcError';
  constructor(
    readonly code: string,
    message: string,
    readonly requestId?: string,
  ) {
    super(message);
  }
}

export function unwrapIpc<T>(result: IpcResult<T>): T {
  if (result.ok) return result.data;
  // Device settings answer a refusal in a record of its own.
  const { code, message, requestId } = 'error' in result ? (result.error as typeof result) : result;
  throw new IpcError(code, message, requestId);
}

export const isUnauthorized = (error: unknown): boolean =>
  error instanceof IpcError && error.code === 'UNAUTHORIZED';

const TRANSIENT_CODES = [
  'NETWORK_ERROR',
  'SERVER_ERROR',
  'INTERNAL_ERROR',
  'DB_ERROR',
  'SERVICE_UNAVAILABLE',
];
/** A later attempt may succeed. */
export const isTransient = (error: unknown): boolean =>
  error instanceof IpcError && TRANSIENT_CODES.includes(error.code);
