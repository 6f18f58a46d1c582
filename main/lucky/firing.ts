import { KIND_NAMES } from '#shared/lucky/on-stream-text.ts';
import type { LuckyFireResult } from '../live/feeds/lucky-engine.ts';
import { dropRemaining } from './plays.ts';
import type { DropReason, Lucky, LuckyActivePlay } from './state.ts';

/** "Verer Edive → Tornado (Nick, Rose)", once for each play. */
function logOutcome({ host }: Lucky, play: LuckyActivePlay): void {
  if (play.logged) return;
  play.logged = true;
  const { kind, source, sender, gift, trigger } = play.item;
  const cause = source === 'test' ? ['test'] : [sender.nickname, ...(gift ? [gift.name] : [])];
  if (play.fireMode === 'none' && play.command) cause.push('animation only');
  const name = `${KIND_NAMES[kind]}${play.instant ? ' (queue full)' : ''}`;
  host.eventLog(trigger, `${name} → ${play.label} (${cause.join(', ')})`);
}

/** Checked again at the fire, which follows seconds after the pick. */
function fireBlockedReason({ host }: Lucky, { fireMode, gameId, item }: LuckyActivePlay): DropReason | null {
  if (!host.isFlagOn()) return 'turned off';
  if (fireMode !== 'live') return null;
  if (host.getActiveGameId() !== gameId) return 'game changed';
  return item.manual || host.getWidget(item.kind)?.enabled ? null : 'turned off';
}

function fireRepetition(lucky: Lucky, play: LuckyActivePlay): void {
  const { host } = lucky;
  const { playId, gameId, engine, entry, command } = play;
  const { kind, trigger, sender, gift, manual } = play.item;
  if (entry.type !== 'command' || !command) return;
  const mode = play.fireMode === 'test' ? 'test' : 'live';
  const onResult = (result: LuckyFireResult) => {
    if (result.ok) return;
    host.log('warn', 'Vizar: fire failed', { kind, playId, command: command.code, mode, code: result.code });
    // The live session writes this line for its own fires.
    if (mode === 'test') host.eventLog(trigger, `Mod rejected ${command.code}: ${result.code}`);
  };
  host.fire(
    {
      mode,
      kind,
      playId,
      gameId,
      engine,
      entry,
      command,
      repetition: play.fired++,
      trigger,
      telemetryTriggerType: manual ? 'manual' : null,
      giftId: gift?.id ?? null,
      sender,
      label: `${KIND_NAMES[kind]}: ${play.label}`,
    },
    onResult,
  );
}

/** Fires the next repetition, and the others one stagger apart. A play without any is only logged. */
export function deliver(lucky: Lucky, play: LuckyActivePlay): void {
  const { host } = lucky;
  const blocked = play.repetitions > 0 && fireBlockedReason(lucky, play);
  if (blocked) {
    dropRemaining(lucky, play, blocked);
    return;
  }
  logOutcome(lucky, play);
  // Each repetition arms the next, so that a late one can't bunch those after it.
  if (play.fired + 1 < play.repetitions) deliverAfter(lucky, play, host.repetitionStaggerMs(play.engine));
  else lucky.plays.delete(play);
  if (play.repetitions > 0) fireRepetition(lucky, play);
}

export function deliverAfter(lucky: Lucky, play: LuckyActivePlay, ms: number): void {
  play.timer.arm(ms, () => deliver(lucky, play));
}
