import type { ApiResult } from '#shared/result.ts';

/** When only the answer to a write was lost, the service has stored it all the same. */
export const mayBeStored = (answer: ApiResult): boolean =>
  answer.ok || answer.code === 'NETWORK_ERROR' || answer.code === 'SERVER_ERROR';
