/*
 * Carries a renderer crash from the address hash of a page load to an Error that can be shown. The
 * hash is decoded into a checked record, or null when it holds none that can be used. The first
 * taking keeps that result for the life of the module and clears the hash, so later callers depend
 * on the kept value and not on the address.
 */
import type { RendererCrashInfo } from '#shared/app/renderer-crash.ts';
import { RENDERER_CRASH_HASH_KEY } from '#shared/app/renderer-crash.ts';

const REASON_LIMIT = 64;

export function decodeRendererCrash(hash: string): RendererCrashInfo | null {
  const text = hash.replace(/^#/, '');
  if (!text.startsWith(`${RENDERER_CRASH_HASH_KEY}=`)) return null;
  try {
    // A record of `null` is valid JSON, but reading its `reason` throws, so it ends in the catch
    // like broken text does.
    const record = JSON.parse(decodeURIComponent(text.slice(RENDERER_CRASH_HASH_KEY.length + 1)));
    if (typeof record.reason !== 'string' || typeof record.at !== 'number') return null;
    const exitCode = typeof record.exitCode === 'number' ? record.exitCode : null;
    return { reason: record.reason.slice(0, REASON_LIMIT), exitCode, at: record.at };
  } catch {
    return null;
  }
}

/**
 * Undefined means that nobody has looked yet, null that there was no crash. Both are needed, or a
 * load without a crash would decode the hash at each call.
 */
let taken: RendererCrashInfo | null | undefined;

/** Read once for each page load, and taken out of the address, so that the next load starts normally. */
export function takeRendererCrash(): RendererCrashInfo | null {
  if (taken !== undefined) return taken;
  taken = decodeRendererCrash(location.hash);
  if (taken) history.replaceState(history.state, '', location.pathname + location.search);
  return taken;
}

export function crashError({ reason, exitCode }: RendererCrashInfo): Error {
  const parts =
    reason === 'unresponsive'
      ? [reason, 'restarted after it stopped responding']
      : ['render-process-gone', `reason: ${reason}`, ...(exitCode === null ? [] : [`exit code ${exitCode}`])];
  const error = new Error(parts.join(' · '));
  error.name = 'RendererCrash';
  return error;
}
