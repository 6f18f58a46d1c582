import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import { dropBacklog, noteDrop } from './drop-log.ts';
import { armExpiry, liftNoProfile } from './holds.ts';
import { forgetModFailures } from './mod-health.ts';
import { cancelPlay, dropRemaining } from './plays.ts';
import { scheduleBothPushes } from './queue-state.ts';
import { kick } from './stage.ts';
import type { Lucky, LuckyActivePlay } from './state.ts';

const tellDropped = ({ host }: Lucky, kind: LuckyKind): void =>
  host.notify({ type: 'manual_dropped', kind, reason: 'game_changed' });

/** Viewers' plays follow the live game; a Play now belongs to the game it was started for; tests go on. */
export function followGame(lucky: Lucky, gameId: string | null): void {
  forgetModFailures(lucky);
  for (const kind of LUCKY_KINDS) {
    noteDrop(lucky, kind, 'game changed', dropBacklog(lucky, kind));
    liftNoProfile(lucky, kind);
    const { queue } = lucky.kinds[kind];
    const pinned = queue.removeWhere(({ manual }) => manual?.mode === 'live' && manual.gameId !== gameId);
    for (const item of pinned) tellDropped(lucky, item.kind);
  }
  for (const play of [...lucky.plays]) {
    const { manual } = play.item;
    if (play.gameId === gameId || (manual && manual.mode !== 'live')) continue;
    if (lucky.stage?.play === play && !play.logged) pickAgain(lucky, play);
    else dropRemaining(lucky, play, 'game changed');
  }
  armExpiry(lucky);
  scheduleBothPushes(lucky);
  kick(lucky);
}

function pickAgain(lucky: Lucky, play: LuckyActivePlay): void {
  const { item, playId } = play;
  cancelPlay(lucky, play);
  if (item.manual) tellDropped(lucky, item.kind);
  else lucky.kinds[item.kind].queue.unshift({ ...item, replacesPlayId: playId });
}
