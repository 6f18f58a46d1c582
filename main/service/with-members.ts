import { APP_FAILURES } from '#shared/failures/app.ts';
import { isRecord } from '#shared/is-record.ts';
import type { ApiResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';

const incomplete = () => fail('SERVER_ERROR', APP_FAILURES.incompleteAnswer);

/** A success that lacks one of these members is a server error. A member may be null; a failure passes through. */
export function withMembers<T>(
  names: readonly NoInfer<unknown extends T ? string : keyof T & string>[],
  answer: ApiResult<T>,
): ApiResult<T> {
  if (!answer.ok) return answer;
  const { data } = answer;
  return isRecord(data) && names.every((name) => data[name] !== undefined) ? answer : incomplete();
}

/** For routes that return nothing but `{ success: true }`. */
export function confirmed(answer: ApiResult): ApiResult<{ success: true }> {
  if (!answer.ok) return answer;
  return isRecord(answer.data) && answer.data.success === true ? ok({ success: true }) : incomplete();
}

/** Unwraps the one member of a response that the interface uses. A response without it is a server error. */
export function member<T, K extends keyof T & string>(name: K, answer: ApiResult<T>): ApiResult<T[K]> {
  const whole = withMembers<T>([name], answer);
  return whole.ok ? ok(whole.data[name]) : whole;
}
