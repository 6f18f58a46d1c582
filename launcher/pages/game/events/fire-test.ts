import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { t, tCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { EVENT_POOL_LIMITS, pickPoolEvents } from '#shared/rules/event-pool.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { CommandResult } from '../controller/try-command.ts';

interface TestDependencies {
  commandsById: ReadonlyMap<string, GameCommand>;
  send: (command: GameCommand, params: string | null | undefined) => Promise<CommandResult>;
  playSound: () => void;
  /** The pause between two commands, so that the game keeps up. */
  spacingMs: number;
  /** Stops a long test. A command that is in flight still arrives. */
  signal: AbortSignal;
}

type Firing = { command: GameCommand; params: string | null | undefined };

/** Resolves early on abort. */
const pause = (ms: number, signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    const done = () => {
      clearTimeout(timer);
      signal.removeEventListener('abort', done);
      resolve();
    };
    const timer = setTimeout(done, ms);
    signal.addEventListener('abort', done);
    if (signal.aborted) done();
  });

/** `roll` picks the commands of one firing. Null for a rule that has no command to test. */
function createRoll(mapping: TriggerMapping, commandsById: TestDependencies['commandsById']) {
  const own = commandsById.get(mapping.commandId ?? '');
  if (!own) return null;
  const pool = mapping.eventPool;
  const isPool = pool && pool.events.length >= EVENT_POOL_LIMITS.events.min;
  const events = isPool ? pool.events.filter(({ commandId }) => commandsById.get(commandId)?.enabled) : [];
  const roll = (): Firing[] => {
    if (!pool || !events.length) return [{ command: own, params: mapping.commandParams }];
    return pickPoolEvents({ ...pool, events }).flatMap(({ commandId, commandParams }) => {
      const command = commandsById.get(commandId);
      return command ? [{ command, params: commandParams }] : [];
    });
  };
  return { roll, isRandom: events.length > 0 };
}

/**
 * Fires a rule as a gift would. The result begins with "✓" or "✗"; it is null for a rule without a command, or when
 * the test was stopped before it sent anything.
 */
export async function fireTest(mapping: TriggerMapping, deps: TestDependencies): Promise<string | null> {
  const { commandsById, send, playSound, spacingMs, signal } = deps;
  const events = createRoll(mapping, commandsById);
  if (!events) return null;
  const wanted = Math.max(1, mapping.recurrence ?? 1);
  let total = 0;
  let success = 0;
  let failure: string | undefined;
  let picked: string[] = [];

  if (mapping.delayMs) await pause(mapping.delayMs, signal);
  while (total < wanted && !signal.aborted) {
    const firings = events.roll();
    if (total === 0) {
      playSound();
      picked = firings.map(({ command }) => commandName(command, tCatalog));
    }
    let isSent = true;
    for (const [index, { command, params }] of firings.entries()) {
      if (index) await pause(spacingMs, signal);
      if (signal.aborted) break;
      const { ok, message } = await send(command, params);
      if (ok) continue;
      isSent = false;
      failure ??= message;
    }
    total += 1;
    if (isSent) success += 1;
    if (total < wanted) await pause(spacingMs, signal);
  }

  if (!total) return null;
  if (!success) return `✗ ${failure}`;
  if (failure !== undefined)
    return `✗ ${t('Sent {success}/{total}: {message}', { success, total, message: failure })}`;
  if (wanted > 1) return `✓ ${t('Sent {count}×', { count: success })}`;
  return `✓ ${events.isRandom ? t('Picked {events}', { events: picked.join(', ') }) : t('Sent')}`;
}
