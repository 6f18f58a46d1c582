export type LogLevel = 'info' | 'warn' | 'error';
export type Log = (level: LogLevel, message: string, meta?: Record<string, unknown>) => void;
