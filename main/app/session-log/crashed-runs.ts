import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Failure } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { decodeRecord, uploadBody } from './record.ts';

/** The logs of runs that had no proper end. To be asked before this run has a file of its own. */
export async function findCrashedRuns(folder: string): Promise<string[]> {
  const names = await readdir(folder).catch(() => []);
  return names.filter((name) => name.endsWith('.bin')).map((name) => join(folder, name));
}

const TRY_AGAIN_CODES = ['NETWORK_ERROR', 'INTERNAL_ERROR', 'RATE_LIMITED'];

/**
 * The service didn't look at the log, or couldn't keep it: the next start tries again. A page that comes with a success
 * is that of a hotel's network; one that refuses, for the log's size perhaps, would do so at every start.
 */
const wasOutOfOrder = ({ code, status = 0 }: Failure): boolean =>
  status >= 500 || TRY_AGAIN_CODES.includes(code) || (code === 'SERVER_ERROR' && status < 400);

/** Hands the logs to the service, one after another, and removes what it has taken or refused. */
export async function drainCrashedSessions(
  files: readonly string[],
  service: Pick<ServiceClient, 'post'>,
): Promise<void> {
  for (const file of files) {
    try {
      const record = decodeRecord(await readFile(file));
      const answer = await service.post('/api/desktop/logs', uploadBody({ ...record, clean: false }));
      if (!answer.ok && wasOutOfOrder(answer)) continue;
    } catch {
      // A damaged file tells nobody anything.
    }
    await rm(file, { force: true }).catch(() => {});
  }
}
