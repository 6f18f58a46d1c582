const FAILURE_RE = /^(?:Mod rejected|Failed to send command:) (?<code>[^\s:]+)(?:: (?<reason>.+))?$/s;

/** A game command that failed; null for any other line. */
export function parseFailedCommand(label: string): { code: string; reason?: string } | null {
  const { code, reason } = FAILURE_RE.exec(label)?.groups ?? {};
  return code ? { code, reason } : null;
}
