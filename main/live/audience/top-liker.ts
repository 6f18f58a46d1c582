import type { Live } from '../live.ts';
import type { LikeBatch } from './likes.ts';

const TOP_LIKER_THROTTLE_MS = 2000;

interface Liker {
  nickname: string;
  avatarUrl: string | null;
  count: number;
}

export interface TopLikerState {
  likers: Map<string, Liker>;
  /** Who leads, and what the overlays were last told of it. */
  leader: { key: string; shownCount: number; shownAt: number } | null;
}
export const newTopLiker = (): TopLikerState => ({ likers: new Map(), leader: null });

/** Tells the older overlays who likes most. Of equals, it is who liked last. */
export function trackTopLiker(
  { session, deps }: Live,
  { user, likerKey, sender, batchCount }: LikeBatch,
): void {
  if (!user) return;
  const { likers, leader } = session.topLiker;
  const count = (likers.get(likerKey)?.count ?? 0) + batchCount;
  const liker = { nickname: sender.nickname, avatarUrl: sender.userPicture, count };
  likers.set(likerKey, liker);

  const now = deps.clock.now();
  const leading = leader && likers.get(leader.key);
  const isOvertaken = !leading || (leader.key !== likerKey && count >= leading.count);
  const isWorthTelling =
    isOvertaken || (leading.count > leader.shownCount && now - leader.shownAt >= TOP_LIKER_THROTTLE_MS);
  if (!isWorthTelling) return;
  const shown = isOvertaken ? liker : leading;
  const key = isOvertaken ? likerKey : leader.key;
  session.topLiker.leader = { key, shownCount: shown.count, shownAt: now };
  void deps.service.post('/api/overlay-top-liker', { ...shown });
}
