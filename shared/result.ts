/** What crosses every boundary: the service, the channels and the mods answer this and never throw. */
export type Ok<T> = { ok: true; data: T };
export type Failure = {
  ok: false;
  code: string;
  message: string;
  /** The id under which the service logged the request. */
  requestId?: string;
  /** The HTTP status, when there was an answer at all. */
  status?: number;
};

export type ApiResult<T = unknown> = Ok<T> | Failure;
export type IpcResult<T = unknown> = ApiResult<T>;

export const ok = <T>(data: T): Ok<T> => ({ ok: true, data });
export const fail = (code: string, message: string): Failure => ({ ok: false, code, message });

export const errorText = (error: unknown, fallback = 'Unknown error'): string => {
  const text = error instanceof Error ? error.message : typeof error === 'string' ? error : '';
  return text || fallback;
};

/** An error that somebody branches on by its code. */
export class CodedError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
    this.name = 'CodedError';
  }
}

export const toFailure = (error: unknown, code: string): Failure =>
  fail(error instanceof CodedError ? error.code : code, errorText(error));
