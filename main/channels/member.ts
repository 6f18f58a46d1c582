import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';

/** The one member of a service answer that the interface uses; a failure passes through as it came. */
export const member = <T, K extends keyof T>(name: K, answer: ApiResult<T>): ApiResult<T[K]> =>
  answer.ok ? ok(answer.data[name]) : answer;
