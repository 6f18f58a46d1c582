/** How well the service can be reached. "net": not at all; "server": it answers with failures of its own. */
export type ConnectionStatus =
  { state: 'ok' } | { state: 'degraded'; cause: 'net' | 'server'; since: number };
