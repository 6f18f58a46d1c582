import { decode, encode } from '@msgpack/msgpack';
import type { LogLevel } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';

export interface LogEntry {
  level: LogLevel;
  message: string;
  timestamp: string;
  meta?: Record<string, unknown>;
}

/** One run of the application, as its file keeps it and as the service gets it. */
export interface SessionLogRecord {
  sessionId: string;
  appVersion: string;
  platform: string;
  /** False in every file: a run that could say true has removed its file. */
  clean: boolean;
  userId: string | null;
  streamingSessionId: string | null;
  /** The stores whose games had a mod connected. */
  distributors: string[] | null;
  entries: LogEntry[];
}

/** Callers log whatever they have at hand; one entry that can't be written must not cost the whole log. */
export function plainEntry({ meta, ...entry }: LogEntry): LogEntry {
  if (!meta) return entry;
  try {
    return { ...entry, meta: JSON.parse(JSON.stringify(meta)) };
  } catch (error) {
    return { ...entry, meta: { unreadable: errorText(error) } };
  }
}

export const encodeRecord = (record: SessionLogRecord): Uint8Array => encode(record);

/** Throws when the bytes are no record: a file may be damaged. */
export function decodeRecord(bytes: Uint8Array): SessionLogRecord {
  const record = decode(bytes) as Partial<SessionLogRecord> | null;
  if (typeof record?.sessionId !== 'string' || !Array.isArray(record.entries)) {
    throw new Error('Not a session log');
  }
  return record as SessionLogRecord;
}

export const uploadBody = ({ clean, ...record }: SessionLogRecord) => ({
  ...record,
  distributors: record.distributors ?? null,
  crashed: !clean,
});
