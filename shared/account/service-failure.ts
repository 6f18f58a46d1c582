const SERVICE_FAILURE_CODES: readonly string[] = [
  'NETWORK_ERROR',
  'SERVER_ERROR',
  'INTERNAL_ERROR',
  'DB_ERROR',
  'SERVICE_UNAVAILABLE',
  'RATE_LIMITED',
  'FETCH_ERROR',
];

/** The service is out of reach or out of order: the answer says nothing about what was asked. */
export const isServiceFailure = (code: string | null | undefined): boolean =>
  SERVICE_FAILURE_CODES.includes(code ?? '');
