import { randomUUID } from 'node:crypto';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { writeFileAtomic, writeFileAtomicSync } from '#node/files.ts';
import { singleFlight } from '#shared/async.ts';
import type { Cancel, Clock } from '#shared/clock.ts';
import { realClock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import type { LogEntry, SessionLogRecord } from './record.ts';
import { encodeRecord, plainEntry, uploadBody } from './record.ts';

const MAX_ENTRIES = 200;
const MAX_MESSAGE = 2000;
const WRITE_EVERY_MS = 5000;
/** Below the time limit of a shutdown task, so that the file is still deleted. */
const LAST_UPLOAD_TIMEOUT_MS = 4000;

interface Dependencies {
  folder: string;
  version: string;
  /** Prints each line, for developers. */
  print?: Log;
  clock?: Clock;
}

/**
 * The last lines of this run, in memory and in one file. A clean shutdown deletes the file, so one that is found at the
 * start belongs to a crashed run.
 */
export function createSessionLog({ folder, version, print, clock = realClock }: Dependencies) {
  const ring: LogEntry[] = [];
  const distributors = new Set<string>();
  let userId: string | null = null;
  let streamingSessionId: string | null = null;
  let run: { id: string; file: string; stopWriting: Cancel } | null = null;
  let dirty = true;

  const log: Log = (level, message, meta) => {
    const timestamp = new Date(clock.now()).toISOString();
    ring.push({ level, message: message.slice(0, MAX_MESSAGE), timestamp, ...(meta && { meta }) });
    if (ring.length > MAX_ENTRIES) ring.shift();
    dirty = true;
    print?.(level, message, meta);
  };

  const record = (id: string, clean: boolean): SessionLogRecord => ({
    sessionId: id,
    appVersion: version,
    platform: `${process.platform}-${process.arch}`,
    clean,
    userId,
    streamingSessionId,
    distributors: distributors.size ? [...distributors].sort() : null,
    entries: ring.map(plainEntry),
  });

  const flushToDisk = singleFlight(async () => {
    if (!run || !dirty) return;
    dirty = false;
    try {
      await writeFileAtomic(run.file, encodeRecord(record(run.id, false)));
    } catch {
      dirty = true;
    }
  });

  return {
    log,

    /** Creates the file that marks this run as running. */
    async initLogCollector(): Promise<void> {
      if (run) return;
      const id = randomUUID();
      const stopWriting = clock.every(WRITE_EVERY_MS, () => void flushToDisk());
      run = { id, file: join(folder, `session-${id}.bin`), stopWriting };
      await flushToDisk();
      log('info', 'Log collector initialized');
    },

    /** For crash handlers: the process ends right after. */
    flushToDiskSync(): void {
      if (!run) return;
      try {
        writeFileAtomicSync(run.file, encodeRecord(record(run.id, false)));
      } catch {
        // The last periodic write stands.
      }
    },

    /** For a clean shutdown. The file is deleted even if the upload fails. */
    async flushAndUpload(service: Pick<ServiceClient, 'post'>): Promise<void> {
      if (!run) return;
      run.stopWriting();
      log('info', 'Clean shutdown');
      // The first call may only join a write that started before the last line was logged.
      await flushToDisk();
      await flushToDisk();
      const body = uploadBody(record(run.id, true));
      await service.post('/api/desktop/logs', body, { timeoutMs: LAST_UPLOAD_TIMEOUT_MS });
      await rm(run.file, { force: true }).catch(() => {});
    },

    getRecentLogs: (limit = 40) => ({
      runId: run?.id ?? null,
      entries: ring.slice(Math.max(0, ring.length - limit)),
    }),

    /** Without the second argument the streaming session is kept. */
    setUserContext(user: string | null, streamingSession: string | null = streamingSessionId): void {
      userId = user;
      streamingSessionId = streamingSession;
    },
    setStreamingSession(sessionId: string | null): void {
      streamingSessionId = sessionId;
    },
    noteSessionDistributor(name: string): void {
      if (distributors.has(name)) return;
      distributors.add(name);
      dirty = true;
    },
  };
}

export type SessionLog = ReturnType<typeof createSessionLog>;
