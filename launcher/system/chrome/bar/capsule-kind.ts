import { saysNotLive } from '#launcher/features/live/status-words.ts';
import type { LiveState } from '#shared/live/session.ts';

export type CapsuleKind =
  | 'nohandle'
  | 'off'
  | 'connecting'
  | 'err-offline'
  | 'err-notfound'
  | 'err-generic'
  | 'live'
  | 'reconnecting';

export interface CapsuleModel {
  kind: CapsuleKind;
  platform: string;
  /** Without the at-sign. */
  handle: string | null;
  error: string | null;
  isEnding: boolean;
  startedAt: number | null;
  /** None while it must not be shown. */
  giftValue: number | null;
  giftUnit: string;
}

export interface CapsuleActions {
  onGoLive: () => void;
  onEndLive: () => void;
  onEditHandle: (pressed: HTMLElement) => void;
}

/** The states among which the bar looks for the widest. "nohandle" stands in for "off". */
export const MEASURED_KINDS = [
  'off',
  'connecting',
  'err-offline',
  'err-notfound',
  'err-generic',
  'live',
  'reconnecting',
] as const satisfies CapsuleKind[];

const NOT_FOUND =
  /user not found|invalid tiktok username|twitch channel not found|youtube channel or stream not found/i;

/** What the streamer can do about a failure depends on its words alone. */
function errorKind(error: string): CapsuleKind {
  if (saysNotLive(error)) return 'err-offline';
  return NOT_FOUND.test(error) ? 'err-notfound' : 'err-generic';
}

interface Live {
  state: LiveState;
  isConnecting: boolean;
}

export function capsuleKind(live: Live, handle: string | null, error: string | null): CapsuleKind {
  if (live.state === 'connected') return 'live';
  if (live.state === 'reconnecting') return 'reconnecting';
  if (live.isConnecting) return 'connecting';
  if (error) return errorKind(error);
  return handle ? 'off' : 'nohandle';
}

/** There is something to end. */
export const runsNow = (kind: CapsuleKind): boolean => kind === 'live' || kind === 'reconnecting';
export const isErrorKind = (kind: CapsuleKind): boolean => kind.startsWith('err-');
