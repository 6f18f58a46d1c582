import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LikeGoalEvent } from '#shared/stream-overlays/goal.ts';
import type { LikeBatch } from '../audience/likes.ts';
import { fireReachedGoal } from '../audience/reached-goal.ts';
import type { NormalizedGiftEvent } from '../gift-event.ts';
import type { Live } from '../live.ts';
import { liveCapabilities } from '../status.ts';
import type { Viewer } from '../viewer.ts';
import type {
  OverlayEngineOutput,
  OverlayEventViewer,
  OverlayFire,
  StreamOverlayEngine,
} from './overlay-engine.ts';

/** Runs one step of the overlays, and does what its output asks for. */
export function runStreamOverlays(
  live: Live,
  step: (engine: StreamOverlayEngine) => OverlayEngineOutput,
): void {
  const engine = live.deps.streamOverlays;
  const { progress, fires, snapshotChanged } = step(engine);
  if (progress.length) engine.postProgress(progress);
  for (const fire of fires) fireStreamOverlayEvent(live, fire);
  if (snapshotChanged) engine.pushSnapshot();
}

/** A reached goal fires only in the game that it was set up for. */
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
    recurrence: event.times,
  };
  fireReachedGoal(live, rule, count);
}

/** Ids change when a game's commands are rebuilt; codes stay. */
function commandOf({ session }: Live, { commandId, commandCode }: LikeGoalEvent): GameCommand | undefined {
  const { commandsById, commandsByCode } = session.triggers;
  return commandsById.get(commandId) ?? commandsByCode.get(commandCode);
}

const streamOverlayViewer = ({ user, sender }: Viewer): OverlayEventViewer => ({
  id: user?.id || null,
  nickname: sender.nickname,
  avatarUrl: sender.userPicture,
});

export function showGiftOnOverlays(live: Live, gift: NormalizedGiftEvent): void {
  const { user, senderKey, sender, canonicalGiftId, giftName, giftImageUrl, newUnits, repeatCount, value } =
    gift;
  // Anonymous gifts aren't one viewer's.
  const viewer = { id: user && senderKey, nickname: sender.nickname, avatarUrl: sender.userPicture };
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
      currency: value.currency,
      nativeUnit: liveCapabilities(live).giftValueUnit,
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
