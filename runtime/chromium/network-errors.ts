/** Chromium's name for each of Node's error codes. The first match counts. */
const NAMES: [RegExp, string][] = [
  [/^ECONNREFUSED$/, 'CONNECTION_REFUSED'],
  [/^(ECONNRESET|EPIPE)$/, 'CONNECTION_RESET'],
  [/^UND_ERR_SOCKET$/, 'CONNECTION_CLOSED'],
  [/^(ENOTFOUND|EAI_)/, 'NAME_NOT_RESOLVED'],
  [/^E(HOST|NET)(UNREACH|DOWN)$/, 'ADDRESS_UNREACHABLE'],
  [/^(ETIMEDOUT|UND_ERR_CONNECT_TIMEOUT)$/, 'CONNECTION_TIMED_OUT'],
  [/_TIMEOUT$/, 'TIMED_OUT'],
  [/^CERT_(HAS_EXPIRED|NOT_YET_VALID)$/, 'CERT_DATE_INVALID'],
  [/^ERR_TLS_CERT_ALTNAME_INVALID$/, 'CERT_COMMON_NAME_INVALID'],
  [/CERT|^UNABLE_TO_VERIFY/, 'CERT_AUTHORITY_INVALID'],
  [/^ERR_SSL_/, 'SSL_PROTOCOL_ERROR'],
  [/^HPE_/, 'INVALID_HTTP_RESPONSE'],
];

/**
 * Node's `fetch` says "fetch failed" whatever happened; the log and the pages expect the cause in Electron's words. Any
 * other error, such as an abort or a malformed address, is returned as it is.
 */
export function namedFailure(error: unknown): unknown {
  if (!(error instanceof TypeError) || error.message !== 'fetch failed') return error;
  const { cause } = error;
  const code = cause instanceof Error && 'code' in cause ? String(cause.code) : '';
  const name = NAMES.find(([codes]) => codes.test(code))?.[1] ?? 'FAILED';
  return new Error(`net::ERR_${name}`, { cause });
}
