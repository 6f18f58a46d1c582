import { decode, encode } from '@msgpack/msgpack';
import type { LogLevel } from '#shared/log.ts';
import { errorText } from '#shared/result.ts';
import { redactLogMessage } from '../../mods/diagnose/redact.ts';

export interface LogEntry {
  level: LogLevel;
  message: string;
  timestamp: string;
  meta?: Record<string, unknown>;
}

/** One run of the application, as it is stored and uploaded. */
export interface SessionLogRecord {
  sessionId: string;
  appVersion: string;
  platform: string;
  /** False in every file: a clean shutdown deletes it. */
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

/** A text that is only an id isn't redacted: support finds requests and games by it. */
const LONE_ID = /^[\w:.-]{1,64}$/;
const redact = (text: string): string => (LONE_ID.test(text) ? text : redactLogMessage(text));

function redactEntry({ meta, ...entry }: LogEntry): LogEntry {
  const message = redact(entry.message);
  if (!meta) return { ...entry, message };
  const clean = (_: string, value: unknown) => (typeof value === 'string' ? redact(value) : value);
  return { ...entry, message, meta: JSON.parse(JSON.stringify(meta), clean) };
}

/** The log as it leaves this machine: without the streamer's name, addresses and tokens. */
export const uploadBody = ({ clean, entries, ...record }: SessionLogRecord) => ({
  ...record,
  distributors: record.distributors ?? null,
  entries: entries.map(redactEntry),
  crashed: !clean,
});
