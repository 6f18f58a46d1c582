import type { Clock } from '#shared/clock.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LiveSender } from '#shared/live/events.ts';
import type { Log } from '#shared/log.ts';
import type { LuckyCatalog } from '#shared/lucky/eligibility.ts';
import type { LuckyKind, LuckyLiveWidget } from '#shared/lucky/live-config.ts';
import type { LuckyPlayMessage, LuckyPlaySource } from '#shared/lucky/play-message.ts';
import type { LuckyNotice, LuckyPlayNowResult, LuckyQueueState } from '#shared/lucky/queue-state.ts';
import type { LuckyCommandEntry, LuckyProfile } from '#shared/lucky/records.ts';
import type { ApiResult } from '#shared/result.ts';
import type { TriggerMapping, TriggerType } from '#shared/rules/trigger-mapping.ts';

/** The data of a play that the streamer started. */
export interface LuckyManualPlay {
  /** "test": not live. "live": on the live game. "animation": live on another game, so nothing fires. */
  mode: 'test' | 'live' | 'animation';
  fireEvent: boolean;
  /** The session's last reload failed: `profile` is newer than its entries. */
  isSessionStale?: boolean;
  gameId: string;
  /** On the live game the session's engine and commands count, and these are empty. */
  engine: string | null;
  commands: readonly GameCommand[];
  profile: LuckyProfile | null;
  widget: LuckyLiveWidget | null;
}

/** One waiting play. */
export interface LuckyQueueItem {
  kind: LuckyKind;
  /** A viewer's play has a trigger; the streamer's own has `manual`. */
  triggerId: string | null;
  manual: LuckyManualPlay | null;
  enqueuedAt: number;
  /** The play that was cancelled for a game switch, and is picked again as this one. */
  replacesPlayId: string | null;
  source: LuckyPlaySource;
  trigger: TriggerType;
  sender: LiveSender;
  gift: { id: string; name: string; imageUrl: string | null } | null;
}

/** One repetition of what a play has won. */
export interface LuckyFireRequest {
  /** "test": a play that the streamer only tries out. */
  mode: 'test' | 'live';
  kind: LuckyKind;
  playId: string;
  gameId: string;
  engine: string | null;
  entry: Pick<LuckyCommandEntry, 'id' | 'commandParams' | 'keyboardKeys' | 'keyboardDurationMs'>;
  command: GameCommand;
  /** From 0. */
  repetition: number;
  trigger: TriggerMapping['trigger'];
  /** Instead of the trigger, for the streamer's own plays. */
  telemetryTriggerType: string | null;
  giftId: string | null;
  sender: LiveSender;
  label: string;
}
export type LuckyFireResult = { ok: true } | { ok: false; code: string };

/** Queues the plays of the wheel and the cards, and plays them. */
export interface LuckyEngine {
  enqueue(item: LuckyQueueItem): void;
  playNow(kind: LuckyKind, manual: LuckyManualPlay, sender: LiveSender): LuckyPlayNowResult;
  skipCurrent(kind: LuckyKind): void;
  clear(kind: LuckyKind): void;
  resume(kind: LuckyKind): void;
  /** Ends everything that runs or waits. */
  reset(reason: string): void;
  /** The streamer switched a kind off: its viewers' plays are gone, the streamer's own go on. */
  disable(kind: LuckyKind): void;
  onConfigChanged(): void;
  onGameSwitch(before: string | null, now: string | null): void;
  /** Takes the result of a command: plays pause while the game accepts none. */
  noteModResult(gameId: string, result: LuckyFireResult): void;
  noteModHealthy(): void;
  getQueueState(kind: LuckyKind): LuckyQueueState;
  refreshQueueState(): void;
}

/** What the live session does for the plays. */
export interface LuckyHost {
  clock: Clock;
  /** Nobody can foresee it: from 0 up to, but not including, the bound. */
  randomInt(maxExclusive: number): number;
  newPlayId(): string;
  log: Log;
  isFlagOn(): boolean;
  getActiveGameId(): string | null;
  /** Null while no game is live. */
  getLiveCatalog(): LuckyCatalog | null;
  getWidget(kind: LuckyKind): LuckyLiveWidget | null;
  getProfile(kind: LuckyKind, gameId: string): LuckyProfile | null;
  /** False when the trigger was deleted or switched off while its play waited. */
  isTriggerActive(kind: LuckyKind, triggerId: string): boolean;
  repetitionStaggerMs(engine: string | null): number;
  /** Shows a play on the stream; the streamer's own plays are shown by the interface, too. */
  postPlay(
    kind: LuckyKind,
    message: LuckyPlayMessage,
  ): Promise<ApiResult<{ dispatched: boolean; reason?: string }>>;
  postCancel(kind: LuckyKind, playId: string): void;
  fire(request: LuckyFireRequest, onResult: (result: LuckyFireResult) => void): void;
  eventLog(trigger: string, label: string): void;
  /** The state of one kind's queue, for the interface. */
  pushQueueState(state: LuckyQueueState): void;
  /** Something that the streamer should hear of at once. */
  notify(notice: LuckyNotice): void;
  /** The service says that the widget is switched off. */
  onPolicyRefusal(kind: LuckyKind): void;
  isConfigUnavailable(): boolean;
}
