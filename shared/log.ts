export type LogLevel = 'info' | 'warn' | 'error';
export type Log = (level: LogLevel, message: string, meta?: Record<string, unknown>) => void;

/** The message of every domain event; its fields are the entry's `meta`. */
export const DOMAIN_EVENT = 'domain-event';
