import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { withMembers } from '../service/with-members.ts';

/** The one member of a service answer that the interface uses. Without it the answer is a server error. */
export function member<T, K extends keyof T & string>(name: K, answer: ApiResult<T>): ApiResult<T[K]> {
  const whole = withMembers<T>([name], answer);
  return whole.ok ? ok(whole.data[name]) : whole;
}
