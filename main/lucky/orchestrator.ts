import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyEngine, LuckyHost } from '../live/feeds/lucky-engine.ts';
import { enqueue, playNow } from './admission.ts';
import { discard, reset, resume, skipCurrent } from './controls.ts';
import { followGame } from './game-switch.ts';
import { reevaluate } from './holds.ts';
import { clearModFailing, noteModResult } from './mod-health.ts';
import { isViewers } from './queue.ts';
import { getQueueState, scheduleBothPushes } from './queue-state.ts';
import { startNextPlay } from './start-play.ts';
import type { AskMod } from './state.ts';
import { newLucky } from './state.ts';

/**
 * Plays the wheel and the cards, one play at a time, for as long as the application runs. A play goes through
 * `admission.ts`, `start-play.ts`, `posting.ts` and `firing.ts`.
 */
export function createLuckyOrchestrator(host: LuckyHost, askMod?: AskMod): LuckyEngine {
  const lucky = newLucky(host, askMod, () => {
    startNextPlay(lucky);
    scheduleBothPushes(lucky);
  });
  return {
    enqueue: (item) => void enqueue(lucky, item),
    playNow: (kind, manual, sender) => playNow(lucky, kind, manual, sender),
    skipCurrent: (kind) => skipCurrent(lucky, kind),
    clear: (kind) => discard(lucky, kind, 'cleared by the streamer'),
    disable: (kind) => discard(lucky, kind, 'turned off', isViewers),
    resume: (kind) => resume(lucky, kind),
    reset: (reason) => reset(lucky, reason),
    onConfigChanged() {
      for (const kind of LUCKY_KINDS) reevaluate(lucky, kind);
    },
    onGameSwitch(before, now) {
      if (before !== now) followGame(lucky, now);
    },
    noteModResult: (gameId, result) => noteModResult(lucky, gameId, result),
    noteModHealthy: () => clearModFailing(lucky, 'the mod is reachable again'),
    getQueueState: (kind) => getQueueState(lucky, kind),
    refreshQueueState: () => scheduleBothPushes(lucky),
  };
}
