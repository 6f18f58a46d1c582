import type { AppStatus } from '#shared/app/content.ts';
import { isBelowMinVersion } from './app-version-order.ts';

export type GateKind = 'maintenance' | 'update-required';

/** What keeps everybody out, signed in or not. An unanswered question keeps nobody out. */
export function gateKind(
  status: AppStatus | undefined,
  build: { version: string; dev: boolean } | undefined,
): GateKind | null {
  if (status?.maintenance?.active) return 'maintenance';
  const isTooOld = build && !build.dev && isBelowMinVersion(build.version, status?.minDesktopVersion);
  return isTooOld ? 'update-required' : null;
}

/** Null where the text is missing or no time. */
export function toDate(text: string | null | undefined): Date | null {
  const date = new Date(text ?? Number.NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}
