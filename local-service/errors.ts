/*
 * Turns failure codes into HTTP statuses, and ends a call by throwing a coded error, which travels
 * up to whoever writes the answer.
 */
import { CodedError } from '#shared/result.ts';

/**
 * A new code needs a row here: the type accepts any string, so a code without a row compiles and
 * is answered with 500.
 */
const STATUS_OF_CODE: Record<string, number> = {
  VALIDATION_ERROR: 400,
  RESET_FAILED: 400,
  UNAUTHORIZED: 401,
  INVALID_CREDENTIALS: 401,
  FORBIDDEN: 403,
  NOT_FOUND: 404,
  DUPLICATE: 409,
  LIMIT_REACHED: 409,
  LEGAL_VERSION_MISMATCH: 409,
  LIVE_HANDLE_REQUIRED: 409,
  SESSION_NOT_ACTIVE: 409,
  NOT_PLAYING: 409,
  MOD_UNREACHABLE: 409,
  TICKET_CLOSED: 409,
  FILE_TOO_LARGE: 413,
  INVALID_TYPE: 415,
  RATE_LIMITED: 429,
  INTERNAL_ERROR: 500,
  DB_ERROR: 500,
  SERVICE_UNAVAILABLE: 503,
  TTS_UNAVAILABLE: 503,
};

export const statusOfCode = (code: string): number => STATUS_OF_CODE[code] ?? 500;

/** Ends a call with a failure that the streamer can read. */
export const refuse = (code: keyof typeof STATUS_OF_CODE, message: string): never => {
  // Thrown, not returned: callers rely on nothing after this call being run.
  throw new CodedError(code, message);
};
export const notFound = (what = 'This record'): never => refuse('NOT_FOUND', `${what} doesn't exist.`);
