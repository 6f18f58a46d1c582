import { randomUUID } from 'node:crypto';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { commandPace, isModConnectionFailure } from '#shared/games/engines.ts';
import { recordOrEmpty } from '#shared/is-record.ts';
import type { LiveSender } from '#shared/live/events.ts';
import { UNKNOWN_VIEWER } from '#shared/live/events.ts';
import { cutNickname } from '#shared/nickname/game-nickname.ts';
import { fillPlaceholders } from '#shared/placeholders.ts';
import { errorText, fail } from '#shared/result.ts';
import type { EventPool } from '#shared/rules/event-pool.ts';
import { pickPoolEvents } from '#shared/rules/event-pool.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { mergeCommandParams, parseCommandParams } from '../mods/transport/command-params.ts';
import { RECOVERABLE_HMAC_CODES } from '../mods/transport/credentials.ts';
import type { ModResult } from '../mods/transport/mod-bridge.ts';
import type { CommandParams, ModAuth } from '../mods/transport/signature.ts';
import { pressMappingKeys } from './key-chords.ts';
import type { Live } from './live.ts';
import { CLOCK_JUMP_MS, scheduleDispatch } from './live.ts';
import { reportOutcome, toTelemetryTriggerType } from './mapping-outcome.ts';
import { runEffects } from './run-effects.ts';
import { countEventFired } from './session-stats.ts';
import { sendStatus } from './status.ts';
import { emitDomainEvent } from './telemetry.ts';

const MAX_REFUSAL_LENGTH = 200;

export interface ExecuteMappingOptions {
  skipAudio?: boolean;
  /** The caller writes its own line. */
  skipLog?: boolean;
  /** Reported instead of the rule's own trigger. */
  telemetryTriggerType?: string;
  /** Called with the result of each game command. */
  onResult?(outcome: { ok: true } | { ok: false; code: string }): void;
}

/**
 * Runs `count` times, the first at once and each following one a stagger later. One timer at a time, however many
 * repetitions a rule asks for.
 */
export function repeatStaggered(live: Live, count: number, run: (n: number) => void): void {
  const { clock } = live.deps;
  const staggerMs = commandPace(live.config?.engine).repetitionMs;
  let dueAt = clock.now();
  const step = (n: number) => {
    // One that fails takes neither the following ones nor other rules with it.
    runEffects(live, [() => run(n)], undefined);
    if (n + 1 >= count) return;
    const now = clock.now();
    // The remaining repetitions keep their pace, instead of flooding the game or waiting for hours.
    if (Math.abs(now - dueAt) > CLOCK_JUMP_MS) dueAt = now;
    dueAt += staggerMs;
    scheduleDispatch(live, () => step(n + 1), Math.max(0, dueAt - now));
  };
  if (count > 0) step(0);
}

/** Every viewer's action reaches the game through this function: it runs one rule, once, for one viewer. */
export function executeMapping(
  live: Live,
  mapping: TriggerMapping,
  label: string,
  sender: LiveSender,
  options: ExecuteMappingOptions = {},
): void {
  if (!live.config || fireEventPool(live, mapping, label, sender, options)) return;
  const fire = () => fireMapping(live, mapping, label, sender, options);
  if (mapping.delayMs) scheduleDispatch(live, fire, mapping.delayMs);
  else fire();
}

/** Draws the rule's events anew for each firing. False: the rule fires its own command. */
function fireEventPool(
  live: Live,
  mapping: TriggerMapping,
  label: string,
  sender: LiveSender,
  options: ExecuteMappingOptions,
): boolean {
  const { deps, config } = live;
  const { triggers } = live.session;
  const pool: EventPool | null | undefined = mapping.eventPool;
  if (!pool || config?.engine === 'keyboard' || !deps.isEnabled('mappings.random-events')) return false;
  const events = pool.events.filter(({ commandId }) => triggers.commandsById.get(commandId)?.enabled);
  if (!events.length) return false;

  const drawn = pickPoolEvents({ ...pool, events }, deps.random);
  repeatStaggered(live, drawn.length, (n) => {
    const { commandId, commandParams } = drawn[n] ?? {};
    const single = { ...mapping, eventPool: null, commandId, commandParams };
    // The sound and the activity line belong to the firing, not to each of its events.
    executeMapping(live, single, label, sender, n ? { ...options, skipAudio: true, skipLog: true } : options);
  });
  return true;
}

/** The banner has cards for what viewers may do at any time. */
const ON_BANNER = ['gift', 'follower', 'like'];

function fireMapping(
  live: Live,
  mapping: TriggerMapping,
  label: string,
  sender: LiveSender,
  options: ExecuteMappingOptions,
): void {
  const { deps, config } = live;
  const { triggers } = live.session;
  if (!config) return;
  if (ON_BANNER.includes(mapping.trigger)) deps.telemetry.bannerCards?.note(mapping.id);
  const { gameId, engine } = config;
  if (engine === 'keyboard') {
    if (!gameId) return;
    pressMappingKeys(live, gameId, mapping, options.telemetryTriggerType);
  } else if (mapping.commandId) {
    if (!gameId || !engine) return;
    const command = triggers.commandsById.get(mapping.commandId);
    if (command?.enabled) void sendCommand(live, { gameId, engine, mapping, command, sender, options });
    else if (command) deps.log('warn', 'Live: Command disabled, skipping', { code: command.code });
    else {
      const { commandId } = mapping;
      deps.log('warn', 'Live: Command not found', { commandId, commands: config.commands.length });
    }
  }

  const sound = mapping.audioUploadId && triggers.audioUploadsById.get(mapping.audioUploadId);
  if (sound && !options.skipAudio) {
    deps.push('LIVE_PLAY_AUDIO', {
      url: sound.url,
      volume: mapping.volume ?? 1,
      source: 'game-mapping',
      priority: mapping.priority ?? 50,
      at: deps.clock.now(),
    });
  }
  if (!options.skipLog) {
    deps.push('LIVE_EVENT_LOG', { trigger: mapping.trigger, label, timestamp: deps.clock.now() });
  }
}

export interface Firing {
  gameId: string;
  engine: string;
  mapping: TriggerMapping;
  command: GameCommand;
  sender: LiveSender;
  options: ExecuteMappingOptions;
}

/** Nobody waits for this: a slow game never holds up the next event. */
async function sendCommand(live: Live, firing: Firing): Promise<void> {
  const { deps, session, sessionId } = live;
  const { engine, command, mapping, options } = firing;
  const { log, telemetry, clock } = deps;
  const fields = { kind: 'command.dispatched', engine, commandCode: command.code } as const;
  emitDomainEvent({ log, telemetry, now: clock.now() }, fields);

  const signed = authFor(live, firing.gameId) !== null;
  let thrown = false;
  const result = await deliver(live, firing).then(failIfRefused, (error): ModResult => {
    thrown = true;
    return fail('COMMAND_ERROR', errorText(error));
  });
  if (result.ok && session === live.session) countEventFired(live);
  const triggerType = options.telemetryTriggerType ?? toTelemetryTriggerType(mapping.trigger);
  reportOutcome(live, firing, result, { sessionId, signed, thrown, triggerType });
  const outcome = result.ok ? ({ ok: true } as const) : ({ ok: false, code: result.code } as const);
  live.lucky.engine.noteModResult(firing.gameId, outcome);
  options.onResult?.(outcome);
}

/** Web games and Roblox answer a request whose command they refuse. */
function failIfRefused(result: ModResult): ModResult {
  const { success, message } = recordOrEmpty(result.ok && result.data);
  // It may be a whole error page.
  return success === false ? fail('MOD_ERROR', errorText(message).slice(0, MAX_REFUSAL_LENGTH)) : result;
}

async function deliver(live: Live, firing: Firing): Promise<ModResult> {
  const { deps, session } = live;
  const { gameId, engine, command } = firing;
  const params = commandParams(live, firing);
  // A change of game keeps the session.
  const isOver = () => session !== live.session || live.config?.gameId !== gameId;
  const special = deps.specialDelivery?.(engine, gameId, command.code, params, isOver);
  if (special) return special;

  const dispatchId = randomUUID();
  const send = (auth: ModAuth | null) =>
    deps.sendModCommand({
      command: command.code,
      engine,
      params,
      gameId,
      auth,
      webhookUrl: command.webhookUrl,
      port: deps.getGamePort(gameId),
      dispatchId,
      isOver,
    });

  const signedWith = authFor(live, gameId);
  const credsMismatch = !signedWith && live.modAuth !== null;
  const first = await send(signedWith);
  if (first.ok) return first;
  // Any other failure may come from a game that took the command all the same.
  const isRefused = RECOVERABLE_HMAC_CODES.includes(first.code);
  if (!isRefused && !credsMismatch) return first;
  if (isOver()) return first;

  // Another command may have brought new credentials while this one was on its way.
  const present = authFor(live, gameId);
  if (present && present !== signedWith) return isRefused ? send(present) : first;
  deps.log('info', 'Live: re-initialising mod HMAC and retrying', {
    gameId,
    reason: first.code,
    credsMismatch,
  });
  const renewal = reinitialise(live, gameId).catch(() => null);
  if (!isRefused) return first;
  if (live.isTokenMissing) {
    const unsigned = await send(null);
    if (unsigned.ok || !RECOVERABLE_HMAC_CODES.includes(unsigned.code)) return unsigned;
  }
  const renewed = await renewal;
  return renewed && !isOver() ? send(renewed.auth) : first;
}

const authFor = ({ modAuth }: Live, gameId: string): ModAuth | null =>
  modAuth?.gameId === gameId ? modAuth : null;

/** Null: the mod can't be reached, or the game has changed. */
async function reinitialise(live: Live, gameId: string): Promise<{ auth: ModAuth | null } | null> {
  const minted = await live.deps.mintAndInitMod(gameId);
  live.isTokenMissing = !minted.ok && !isModConnectionFailure(minted.code);
  if (!minted.ok) return live.isTokenMissing ? { auth: null } : null;
  // The streamer may have moved on to another game, whose credentials must stay.
  if (live.config?.gameId !== gameId) return null;
  if (live.modAuth !== minted.auth) {
    live.modAuth = minted.auth;
    live.modAuthState = 'ok';
    sendStatus(live);
  }
  return { auth: minted.auth };
}

const NAME_ALONE = /^\s*\{(nickname|username)\}\s*$/i;

function commandParams({ deps }: Live, { gameId, mapping, command, sender }: Firing): CommandParams {
  const merged = mergeCommandParams(command, parseCommandParams(mapping.commandParams)) ?? {};
  const username = deps.foldNickname(sender.username, gameId) || UNKNOWN_VIEWER;
  const viewer = {
    username,
    // A name may be nothing but ornaments.
    nickname: deps.foldNickname(sender.nickname, gameId) || username,
    userPicture: sender.userPicture ?? '',
  };
  return Object.fromEntries(
    Object.entries(merged).map(([name, value]) => {
      const text = String(value);
      const filled = fillPlaceholders(text, viewer);
      return [name, NAME_ALONE.test(text) ? cutNickname(filled, gameId) : filled];
    }),
  );
}
