import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import type { Failure } from '#shared/result.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { decodeRecord, uploadBody } from './record.ts';

/** The logs of crashed runs. Must be called before this run creates its own file. */
export async function findCrashedRuns(folder: string): Promise<string[]> {
  const names = await readdir(folder).catch(() => []);
  return names.filter((name) => name.endsWith('.bin')).map((name) => join(folder, name));
}

const TRY_AGAIN_CODES = ['NETWORK_ERROR', 'INTERNAL_ERROR', 'RATE_LIMITED'];

/**
 * Whether to retry at the next start. A success without JSON comes from a captive portal; a refusal without JSON, of
 * too large a log for example, would repeat at every start.
 */
const wasOutOfOrder = ({ code, status = 0 }: Failure): boolean =>
  status >= 500 || TRY_AGAIN_CODES.includes(code) || (code === 'SERVER_ERROR' && status < 400);

/** Uploads the logs one by one, and deletes those that were accepted or refused. */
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
      // A damaged file can't be uploaded.
    }
    await rm(file, { force: true }).catch(() => {});
  }
}
