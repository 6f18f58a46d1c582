import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LikeBatch } from '../audience/likes.ts';
import { fireReachedGoal } from '../audience/reached-goal.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import { liveCapabilities } from '../status.ts';
import type { Viewer } from '../viewer.ts';
import type {
  LikeGoalEvent,
  OverlayEngineOutput,
  OverlayFire,
  OverlayViewer,
  StreamOverlayEngine,
} from './overlay-engine.ts';

const MAX_TIMES = 10;

/** One step of the overlays, with all that follows from it. */
export function runStreamOverlays(
  live: Live,
  step: (engine: StreamOverlayEngine) => OverlayEngineOutput,
): void {
  const engine = live.deps.streamOverlays;
  const { progress, fires, snapshotChanged } = step(engine);
  if (progress.length) void postProgress(live, progress);
  for (const fire of fires) fireStreamOverlayEvent(live, fire);
  if (snapshotChanged) engine.pushSnapshot();
}

async function postProgress({ deps }: Live, items: OverlayEngineOutput['progress']): Promise<void> {
  const answer = await deps.service.post('/api/stream-overlays/progress', { items });
  if (!answer.ok) deps.streamOverlays.markUnsent(items.map(({ overlayId }) => overlayId));
}

/** A reached goal is the streamer's wish for one game; in another one it does nothing. */
function fireStreamOverlayEvent(live: Live, { overlayId, gameId, event, count }: OverlayFire): void {
  const { config, deps } = live;
  if (!config?.engine || config.gameId !== gameId) return;
  const command = commandOf(live, event);
  if (!command) {
    const message = "Overlays: a like goal's event is not in the live game's commands, skipped";
    return deps.log('warn', message, { overlayId, commandCode: event.commandCode });
  }
  const rule = {
    id: `stream_overlay:${overlayId}`,
    gameId,
    commandId: command.id,
    commandParams: event.commandParams,
    recurrence: Math.min(MAX_TIMES, Math.max(1, event.times)),
  };
  fireReachedGoal(live, rule, Math.max(1, count));
}

function commandOf({ session }: Live, { commandId, commandCode }: LikeGoalEvent): GameCommand | undefined {
  const { commandsById, commandsByCode } = session.triggers;
  return commandsById.get(commandId ?? '') ?? commandsByCode.get(commandCode ?? '');
}

const streamOverlayViewer = ({ user, sender }: Viewer): OverlayViewer => ({
  id: user?.id || null,
  nickname: sender.nickname,
  avatarUrl: sender.userPicture,
});

export function showGiftOnOverlays(live: Live, gift: NormalizedGiftEvent): void {
  const { senderKey, sender, canonicalGiftId, giftName, giftImageUrl, newUnits, repeatCount, value } = gift;
  const viewer = { id: senderKey, nickname: sender.nickname, avatarUrl: sender.userPicture };
  runStreamOverlays(live, (engine) =>
    engine.onGift({
      viewer,
      giftId: canonicalGiftId,
      giftName,
      giftImageUrl,
      units: newUnits,
      value: value.amount,
      repeatCount,
      unit: value.unit,
    }),
  );
}

export const showFollowOnOverlays = (live: Live, viewer: Viewer): void =>
  runStreamOverlays(live, (engine) => engine.onFollow(streamOverlayViewer(viewer)));

export const showShareOnOverlays = (live: Live, viewer: Viewer): void =>
  runStreamOverlays(live, (engine) => engine.onShare(streamOverlayViewer(viewer)));

export const showLikesOnOverlays = (live: Live, batch: LikeBatch): void =>
  runStreamOverlays(live, (engine) => engine.onLikeBatch(streamOverlayViewer(batch), batch.likeCount));

export const showRoomLikesOnOverlays = (live: Live): void =>
  runStreamOverlays(live, (engine) => engine.roomLikes(live.session.likeGoals.roomTotal));

export const resyncOverlays = (live: Live): void =>
  runStreamOverlays(live, (engine) => engine.resync(liveCapabilities(live).roomLikeTotal));
