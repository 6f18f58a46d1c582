import { IpcError } from '#launcher/data/ipc-error.ts';
import { t, tCount } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';

export type AuthFailureKind = 'cred' | 'offline' | 'server' | 'validation' | 'reset-link' | 'rate' | 'other';

export interface AuthFailure {
  kind: AuthFailureKind;
  message: string;
  /** For "rate": how long to wait, where the service says so. */
  waitSeconds?: number;
}

const KIND_OF_CODE: ReadonlyMap<string, AuthFailureKind> = new Map([
  ['INVALID_CREDENTIALS', 'cred'],
  ['NETWORK_ERROR', 'offline'],
  ['SERVER_ERROR', 'server'],
  ['VALIDATION_ERROR', 'validation'],
  ['RESET_FAILED', 'reset-link'],
  ['RATE_LIMITED', 'rate'],
]);

/** Failures of the bridge itself carry no code, only words. */
const TRANSPORT_RE =
  /ERR_|fetch failed|failed to fetch|network|ECONNREFUSED|ENOTFOUND|ETIMEDOUT|time out|timed out/i;

/** Sorts whatever an account request threw, so that each form can word the same cause in its own way. */
export function toAuthFailure(error: unknown): AuthFailure {
  const message = error instanceof Error ? error.message : errorText(error, String(error));
  if (!(error instanceof IpcError))
    return { kind: TRANSPORT_RE.test(message) ? 'offline' : 'other', message };
  const kind = KIND_OF_CODE.get(error.code) ?? 'other';
  const seconds = kind === 'rate' ? /(\d+)\s*sec/i.exec(message)?.[1] : undefined;
  return seconds ? { kind, message, waitSeconds: Number(seconds) } : { kind, message };
}

export function waitLabel(seconds: number | undefined): string {
  if (seconds === undefined || !Number.isFinite(seconds)) return t('a few minutes');
  if (seconds >= 60) return tCount(Math.ceil(seconds / 60), '{count} minute', '{count} minutes');
  return tCount(Math.max(1, Math.round(seconds)), '{count} second', '{count} seconds');
}
