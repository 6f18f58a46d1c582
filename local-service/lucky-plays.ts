/*
 * Shows and cancels plays on an account's stream page, and works out what such a page should see
 * now. Play and cancelled ids are kept as the page's posted state, so a page opened midway can
 * join at the right moment. A cancel may come before its play, which is why ids are remembered on
 * their own.
 */
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyStreamState } from '#shared/lucky/stream-state.ts';
import type { StoredAccount } from './accounts.ts';
import { postedTo, sendTo } from './links.ts';
import type { Service } from './service.ts';
import type { StreamState } from './streams.ts';

/** A cancel may overtake its play by seconds, not by more plays than these. */
const CANCELS_KEPT = 32;

/** What is kept in memory for the stream page of a kind. */
type Posted = { play?: { message: LuckyPlayMessage; postedAt: number }; cancelledIds?: string[] };

const cancelledIdsOf = (service: Service, account: StoredAccount, kind: LuckyKind): string[] =>
  (postedTo(service, account, kind) as Posted).cancelledIds ?? [];

/** False when the play was cancelled before it arrived. */
export function showPlay(service: Service, account: StoredAccount, play: LuckyPlayMessage): boolean {
  const { kind, playId, winnerAudioUploadId } = play;
  if (cancelledIdsOf(service, account, kind).includes(playId)) return false;
  const sound = account.audio.find(({ id }) => id === winnerAudioUploadId);
  // The page gets a complete address for the sound instead of the upload's id. An id without a
  // matching upload gives no sound.
  const message = {
    ...play,
    winnerAudioUploadId: undefined,
    ...(sound && { winnerSoundUrl: service.toUrl(sound.path) }),
  };
  sendTo(service, account, kind, '', { play: { message, postedAt: service.clock.now() } } satisfies Posted);
  // Says only that no cancel came first: `sendTo` does nothing for an account without a link for
  // this page.
  return true;
}

export function cancelPlay(service: Service, account: StoredAccount, kind: LuckyKind, playId: string): void {
  // The newest ids are at the end, so the 33rd cancel pushes out the first.
  const cancelledIds = [...cancelledIdsOf(service, account, kind), playId].slice(-CANCELS_KEPT);
  sendTo(service, account, kind, '', { cancelledIds } satisfies Posted);
}

export function luckyStreamState({ service }: { service: Service }, posted: StreamState): LuckyStreamState {
  const { play, cancelledIds = [] } = posted as Posted;
  if (!play) return { play: null };
  const { message, postedAt } = play;
  const ageMs = service.clock.now() - postedAt;
  // A play of 5,000 ms is still given at an age of 4,999 and gone at 5,000.
  if (ageMs >= message.timeline.durationMs) return { play: null };
  return { play: { message, ageMs, cancelled: cancelledIds.includes(message.playId) } };
}
