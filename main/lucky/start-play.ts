/*
 * Moves the next waiting play onto the shared stage and starts it. `startNextPlay` picks the item
 * and claims the stage, then `beginPlay` finds the play's context, composes it, opens it and posts
 * it. `stage.play` is the signal between the two: if it is still null afterwards, the play was
 * dropped, held or failed, and the stage is released, which also schedules the next start.
 */
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { errorText } from '#shared/result.ts';
import type { LuckyManualPlay, LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import type { PlayContext } from './candidates.ts';
import { isTriggerGone, liveContext, manualContext, playConfig } from './candidates.ts';
import { composeForStage } from './compose.ts';
import { reset } from './controls.ts';
import { noteDrop } from './drop-log.ts';
import { armExpiry, expireAll, holdForProfile } from './holds.ts';
import { chooseNext } from './order.ts';
import { openPlay } from './plays.ts';
import { postPlay } from './posting.ts';
import { armWatchdog, release } from './stage.ts';
import type { DropReason, Lucky, LuckyStageSlot } from './state.ts';
import { hasWork } from './state.ts';
import { Timer } from './timer.ts';

export function startNextPlay(lucky: Lucky): void {
  const { host } = lucky;
  if (lucky.stage) return;
  if (!host.isFlagOn()) {
    // With nothing queued or running there is nothing to reset, so an idle start stays without
    // effect.
    if (hasWork(lucky)) reset(lucky, 'flag_off');
    return;
  }
  // Comes before the choice, so a play that was held past its limit can't be started.
  expireAll(lucky);
  const item = chooseNext(lucky);
  if (!item) return;
  lucky.kinds[item.kind].queue.remove(item);

  const stage: LuckyStageSlot = {
    playId: host.newPlayId(),
    item,
    startedAt: host.clock.now(),
    play: null,
    watchdog: new Timer(host.clock),
    releaseTimer: new Timer(host.clock),
  };
  // Claimed before `beginPlay`, because `release` acts only on a stage that holds this play id.
  lucky.stage = stage;
  try {
    beginPlay(lucky, stage);
  } catch (error) {
    host.log('error', 'Vizar: play failed to start', { kind: item.kind, error: errorText(error) });
  }
  // A play that was dropped or held costs no gap.
  if (!stage.play) release(lucky, stage.playId);
  // The queue has changed by now, by the removal above or by a play put on hold, so the expiry
  // timer is set anew.
  armExpiry(lucky);
}

function beginPlay(lucky: Lucky, stage: LuckyStageSlot): void {
  const { playId, item } = stage;
  const { kind, manual } = item;
  const context = manual ? streamersContext(lucky, kind, manual) : viewersContext(lucky, item);
  if (!context) return;
  // While the mod is failing, one viewer's play may pass as a trial. The pass is used up only
  // here, after the context was found, so a play dropped for a removed trigger doesn't cost it.
  if (!manual && lucky.modFailing) lucky.modFailing.letsOneThrough = false;
  const config = playConfig(lucky, item);
  const composed = composeForStage(lucky, stage, context, config);
  // Nothing could be picked. The streamer is told and the play ends, while a viewer's play is held
  // for the game.
  if (!composed) {
    if (manual) lucky.host.notify({ type: 'manual_dropped', kind, reason: 'no_eligible' });
    else holdForProfile(lucky, item, context.catalog.gameId);
    return;
  }
  // A viewer's play that can be composed ends the hold. During a mod failure the start of the hold
  // is kept, since a trial doesn't yet prove that the game responds.
  if (!manual && !lucky.modFailing) lucky.kinds[kind].heldSince = null;
  stage.play = openPlay(lucky, { playId, item, instant: false }, context.catalog, composed.winner);
  // Armed before the post, so a post that never settles can't keep the stage. With a `gapMs` of
  // 3000 the limit is max(3000, 10000) + 5000 = 15000 ms from the start of the stage.
  armWatchdog(lucky, stage, config.gapMs);
  void postPlay(lucky, stage.play, composed.message, config.gapMs);
}

/** The streamer's own plays run while the kind is off. */
function streamersContext(lucky: Lucky, kind: LuckyKind, manual: LuckyManualPlay): PlayContext | null {
  const { host } = lucky;
  // Only a `live` play depends on the active game. Tests and animations bring their own game id
  // and pass whatever is active.
  if (manual.mode !== 'live' || manual.gameId === host.getActiveGameId())
    return manualContext(lucky, kind, manual);
  host.notify({ type: 'manual_dropped', kind, reason: 'game_changed' });
  return null;
}

/**
 * These checks run at the start of the play, because the widget, the trigger or the game may have
 * changed while it waited. The first one that fails names the reason for the drop.
 */
function viewersContext(lucky: Lucky, item: LuckyQueueItem): PlayContext | null {
  const drop = (reason: DropReason) => {
    noteDrop(lucky, item.kind, reason);
    return null;
  };
  if (!lucky.host.getWidget(item.kind)?.enabled) return drop('turned off');
  if (isTriggerGone(lucky, item)) return drop('trigger removed');
  return liveContext(lucky, item.kind) ?? drop('not live on a game');
}
