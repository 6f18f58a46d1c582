import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { withMembers } from '../service/with-members.ts';

/** Unwraps the one member of a response that the interface uses. A response without it is a server error. */
export function member<T, K extends keyof T & string>(name: K, answer: ApiResult<T>): ApiResult<T[K]> {
  const whole = withMembers<T>([name], answer);
  return whole.ok ? ok(whole.data[name]) : whole;
}
