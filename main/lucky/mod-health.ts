import { LUCKY_KINDS } from '#shared/lucky/live-config.ts';
import type { LuckyFireResult } from '../live/feeds/lucky-engine.ts';
import { dropBacklog, noteDrop } from './drop-log.ts';
import { armExpiry, markHeld } from './holds.ts';
import { scheduleBothPushes } from './queue-state.ts';
import { kick } from './stage.ts';
import type { Lucky } from './state.ts';
import { hasWork } from './state.ts';

const LUCKY_MOD_FAILURES_TO_PAUSE = 2;
/** How often a pause lets one held play through. */
const LUCKY_TRIAL_MS = 60_000;

/** The game takes no command at all; other failures concern one command only. */
const LUCKY_HARD_MOD_FAILURES = new Set([
  'MOD_UNREACHABLE',
  'MOD_NON_JSON',
  'MOD_MODE_RESTRICTED',
  'MOD_DISPATCH_NOT_EXECUTED',
  'MOD_DISPATCHER_STALE',
  'MOD_HMAC_UNINITIALIZED',
  'MOD_HMAC_INVALID_SIG',
  'MOD_HMAC_ENVELOPE_REQUIRED',
  'RATE_LIMITED',
]);

/** Takes the results of every rule's commands, so that no play shows a prize that the game never gets. */
export function noteModResult(lucky: Lucky, gameId: string, result: LuckyFireResult): void {
  const { host } = lucky;
  if (!host.isFlagOn() || gameId !== host.getActiveGameId()) return;
  if (result.ok) {
    clearModFailing(lucky, 'a dispatch succeeded');
  } else if (LUCKY_HARD_MOD_FAILURES.has(result.code)) {
    lucky.modFailures++;
    if (lucky.modFailures >= LUCKY_MOD_FAILURES_TO_PAUSE && !lucky.modFailing)
      pause(lucky, gameId, result.code);
  }
}

function pause(lucky: Lucky, gameId: string, code: string): void {
  lucky.modFailing = { gameId, code, announced: false, letsOneThrough: false };
  armTrial(lucky);
  for (const kind of LUCKY_KINDS) {
    noteDrop(lucky, kind, 'game not responding', dropBacklog(lucky, kind));
    markHeld(lucky, kind);
  }
  scheduleBothPushes(lucky);
  armExpiry(lucky);
  const isInUse = hasWork(lucky) || LUCKY_KINDS.some((kind) => lucky.host.getWidget(kind)?.enabled);
  if (isInUse) announceModFailing(lucky);
}

/** Once for each pause. */
export function announceModFailing({ modFailing, host }: Lucky): void {
  if (!modFailing || modFailing.announced) return;
  modFailing.announced = true;
  const { gameId, code } = modFailing;
  host.log('warn', "Vizar: paused, the game's mod is not responding", { gameId, code });
  host.notify({ type: 'mod_failing', kind: null, gameId });
}

export function forgetModFailures(lucky: Lucky): void {
  lucky.modFailures = 0;
  lucky.modFailing = null;
  lucky.trialTimer.cancel();
}

function armTrial(lucky: Lucky): void {
  lucky.trialTimer.arm(LUCKY_TRIAL_MS, () => {
    armTrial(lucky);
    void tryHeldPlay(lucky);
  });
}

/**
 * Only a command shows that a game is back. Where its mod runs on this machine the health check comes first, so that
 * viewers don't see a prize that the game can't get.
 */
async function tryHeldPlay(lucky: Lucky): Promise<void> {
  const { modFailing, host, kinds } = lucky;
  const engine = host.getLiveCatalog()?.engine;
  if (!modFailing || !engine) return;
  const health = await lucky.askMod?.(engine, modFailing.gameId);
  if (!health?.ok || lucky.modFailing !== modFailing) return;
  modFailing.letsOneThrough = Object.values(kinds).some(({ queue }) => queue.hasLiveItems());
  kick(lucky);
}

export function clearModFailing(lucky: Lucky, why: string): void {
  const { modFailing } = lucky;
  forgetModFailures(lucky);
  if (!modFailing) return;
  for (const own of Object.values(lucky.kinds)) if (!own.noProfile) own.heldSince = null;
  if (modFailing.announced) lucky.host.log('info', 'Vizar: resumed', { why });
  scheduleBothPushes(lucky);
  kick(lucky);
}
