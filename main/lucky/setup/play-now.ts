/*
 * Carries the streamer's manual play from the request to the orchestrator. `playNow` derives a
 * mode from the connection, lets pending saves finish, then reads profile, widget, commands and
 * engine side by side into one snapshot. A failed read of the profile or the commands refuses the
 * play, while a missing widget or engine travels on as null. When the mode has changed by the end
 * of the reads, the whole round starts again.
 */
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { Log } from '#shared/log.ts';
import type { LuckyKind, LuckyLiveWidget } from '#shared/lucky/live-config.ts';
import type { LuckyPlayNowResult } from '#shared/lucky/queue-state.ts';
import { luckyLiveWidgetSchema, luckyProfileSchema } from '#shared/lucky/records-schema.ts';
import type { ApiResult } from '#shared/result.ts';
import { errorText, ok } from '#shared/result.ts';
import type { LuckyManualPlay } from '../../live/feeds/lucky-engine.ts';
import type { LiveManager } from '../../live/live-manager.ts';
import type { Catalogue } from '../../service/catalogue.ts';
import type { LiveConfigLoader } from '../../service/live-config-loader.ts';
import type { ServiceClient } from '../../service/service-client.ts';
import { member } from '../../service/with-members.ts';
import type { LuckyRecords } from './records.ts';

/**
 * Shared by the flag being off and by a failed read; only the failed read leaves a line in the
 * log.
 */
const REFUSED: LuckyPlayNowResult = { status: 'skipped', reason: 'refused' };

type Mode = LuckyManualPlay['mode'];

interface Dependencies {
  service: Pick<ServiceClient, 'get'>;
  catalogue: Pick<Catalogue, 'getCatalogGame'>;
  records: Pick<LuckyRecords, 'getWidgets' | 'getProfile' | 'saved'>;
  manager: Pick<LiveManager, 'currentState' | 'activeGameId' | 'connectedUsername' | 'lucky'>;
  loader: Pick<LiveConfigLoader<unknown>, 'reloaded' | 'hasFailed'>;
  isFlagOn(): boolean;
  log: Log;
}

/** Starts the streamer's own play: a real one on the live game, a test while not live, else only the animation. */
export function createPlayNow({ service, catalogue, records, manager, loader, isFlagOn, log }: Dependencies) {
  // Connected on game A, a request for A gives `live` and one for B gives `animation`. While
  // disconnected, both give `test`.
  function modeFor(gameId: string): Mode {
    if (manager.currentState === 'disconnected') return 'test';
    return manager.activeGameId === gameId ? 'live' : 'animation';
  }

  // A loaded session config has the last word: if it lacks the kind, the answer is null and the
  // service isn't asked.
  async function readWidget(kind: LuckyKind): Promise<LuckyLiveWidget | null> {
    // Waits for the reload that a recent save set off, or the play would use the widget as it was
    // before that save.
    if (manager.currentState !== 'disconnected') await loader.reloaded();
    const config = manager.lucky.luckyConfig;
    if (config) return config.widgets.find((widget) => widget.kind === kind) ?? null;
    const answer = await records.getWidgets();
    // A failed answer gives false and a widget that doesn't parse gives undefined; the `|| null`
    // turns both into null.
    return (answer.ok && luckyLiveWidgetSchema.safeParse(answer.data.widgets?.[kind]).data) || null;
  }

  const readCommands = async (gameId: string): Promise<ApiResult<GameCommand[]>> =>
    member(
      'commands',
      await service.get<{ commands: GameCommand[] }>(`/api/games/${encodeURIComponent(gameId)}/commands`),
    );

  /** Without it the animation still plays. */
  async function readEngine(gameId: string): Promise<string | null> {
    try {
      return (await catalogue.getCatalogGame(gameId))?.engine ?? null;
    } catch (error) {
      log('warn', "Vizar: play now could not resolve the game's engine", { gameId, error: errorText(error) });
      return null;
    }
  }

  async function readSnapshot(kind: LuckyKind, gameId: string, mode: Mode) {
    // Has to come before the reads, or the profile could be fetched while its own save is still
    // queued.
    await records.saved(kind, gameId);
    // A live play skips the last two reads, so its snapshot holds an empty command list and a null
    // engine.
    const [profile, widget, commands, engine] = await Promise.all([
      records.getProfile(kind, gameId),
      readWidget(kind),
      mode === 'live' ? ok([]) : readCommands(gameId),
      mode === 'live' ? null : readEngine(gameId),
    ]);
    if (!profile.ok) return profile;
    if (!commands.ok) return commands;
    // A profile that doesn't fit the schema becomes null and doesn't refuse the play here; the
    // orchestrator decides what to do without one.
    const cleaned = luckyProfileSchema.safeParse(profile.data).data ?? null;
    return ok({ mode, gameId, engine, commands: commands.data, profile: cleaned, widget });
  }

  return async function playNow(
    kind: LuckyKind,
    gameId: string,
    fireEvent: boolean,
  ): Promise<LuckyPlayNowResult> {
    if (!isFlagOn()) return REFUSED;
    const mode = modeFor(gameId);
    const snapshot = await readSnapshot(kind, gameId, mode);
    if (!snapshot.ok) {
      log('warn', 'Vizar: play now could not load the profile', { kind, gameId, code: snapshot.code });
      return REFUSED;
    }
    // The streamer went live, ended it or switched games during the reads.
    if (modeFor(gameId) !== mode) return playNow(kind, gameId, fireEvent);

    const name = manager.connectedUsername ?? 'Kelvori';
    const sender = { nickname: name, username: name, userPicture: null };
    // `hasFailed` is asked after `readWidget` has waited for the reload, so it reflects that
    // attempt too.
    const manual = { ...snapshot.data, fireEvent, isSessionStale: loader.hasFailed() };
    // Nothing is awaited between the mode check and this call, so the mode still holds when the
    // orchestrator gets the play. Keep it that way when adding steps.
    const result = manager.lucky.orchestrator.playNow(kind, manual, sender);
    log('info', 'Vizar: play now', { kind, gameId, mode, status: result.status });
    return result;
  };
}
