import { isRecent } from '../cooldowns.ts';
import type { Live } from '../live.ts';
import type { LikeBatch } from './likes.ts';

const TOP_LIKER_THROTTLE_MS = 2000;

interface Leader {
  likerKey: string;
  nickname: string;
  avatarUrl: string | null;
  /** What was last sent to the overlays, and when. */
  shownCount: number;
  shownAt: number;
}

export interface TopLikerState {
  /** The likes of every viewer of the stream. */
  counts: Map<string, number>;
  leader: Leader | null;
}
export const newTopLiker = (): TopLikerState => ({ counts: new Map(), leader: null });

/** Sends the viewer with the most likes to the older overlays. In a tie it is who liked last. */
export function trackTopLiker(
  { session, deps }: Live,
  { user, likerKey, sender, batchCount }: LikeBatch,
): void {
  if (!user) return;
  const { topLiker: state } = session;
  const { counts, leader } = state;
  const countOf = (key: string) => counts.get(key) ?? 0;
  counts.set(likerKey, countOf(likerKey) + batchCount);

  const now = deps.clock.now();
  const leads = !leader || countOf(likerKey) >= countOf(leader.likerKey);
  const { nickname, avatarUrl } = leads
    ? { nickname: sender.nickname, avatarUrl: sender.userPicture }
    : leader;
  const leaderKey = leads ? likerKey : leader.likerKey;
  const count = countOf(leaderKey);
  const isSame = leader?.likerKey === leaderKey;
  if (isSame && (count <= leader.shownCount || isRecent(leader.shownAt, now, TOP_LIKER_THROTTLE_MS))) return;
  state.leader = { likerKey: leaderKey, nickname, avatarUrl, shownCount: count, shownAt: now };
  void deps.service.post('/api/overlay-top-liker', { nickname, avatarUrl, count });
}
