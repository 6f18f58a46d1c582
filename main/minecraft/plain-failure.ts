import { MINECRAFT_FAILURES } from '#shared/failures/minecraft.ts';
import type { Failure } from '#shared/result.ts';
import { fail, toFailure } from '#shared/result.ts';
import { fillParams } from '#shared/text-key.ts';
import { FREE_SOME_SPACE, isDiskFull } from '../mods/install/write-failure.ts';

/** Windows also calls a folder missing that it guards against programs it doesn't know. */
const REFUSALS = ['ENOENT', 'EACCES', 'EPERM', 'EROFS'];

/** Explains failures of the disk: the system's own message would tell the streamer nothing. */
export function toPlainFailure(error: unknown, code: string): Failure {
  if (isDiskFull(error)) return fail('DISK_FULL', FREE_SOME_SPACE);
  const { code: reason = '', path, dest = path } = error as NodeJS.ErrnoException & { dest?: string };
  return dest && REFUSALS.includes(reason)
    ? fail('NOT_WRITABLE', fillParams(MINECRAFT_FAILURES.notWritable, { path: dest }))
    : toFailure(error, code);
}
