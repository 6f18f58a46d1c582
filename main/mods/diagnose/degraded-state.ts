import type { Log, LogLevel } from '#shared/log.ts';

export interface DegradedEntry {
  level: LogLevel;
  message: string;
  meta: Record<string, unknown>;
}

/** The log entry for a change of a mod's `degradedReason`; null when it hasn't changed. */
function classifyDegradedTransition(previousReason: string, reason: string): DegradedEntry | null {
  if (previousReason === reason) return null;
  if (!reason) return { level: 'info', message: 'Mod recovered from degraded', meta: { previousReason } };
  const isPassing = reason.includes('waiting') || reason.includes('probing');
  return {
    level: isPassing ? 'info' : 'warn',
    message: 'Mod reported degraded',
    meta: { degradedReason: reason },
  };
}

/** The status is polled every few seconds, so only changes are logged. */
export function createDegradedLog(log: Log) {
  const lastDegradedReason = new Map<string, string>();
  return function logDegradedOnChange(gameId: string, reason: string): void {
    const entry = classifyDegradedTransition(lastDegradedReason.get(gameId) ?? '', reason);
    if (!entry) return;
    lastDegradedReason.set(gameId, reason);
    log(entry.level, entry.message, { gameId, ...entry.meta });
  };
}
