import type { Clock } from '#shared/clock.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LiveSender } from '#shared/live/events.ts';
import type { Log } from '#shared/log.ts';
import type { LuckyKind, LuckyLiveConfig } from '#shared/lucky/live-config.ts';
import type { Plain } from '#shared/plain.ts';
import type { ApiResult } from '#shared/result.ts';
import type { TriggerMapping, TriggerType } from '#shared/rules/trigger-mapping.ts';

/** One play that a viewer has earned. */
export interface LuckyQueueItem {
  kind: LuckyKind;
  triggerId: string;
  /** Set for the streamer's own plays. */
  manual: null;
  enqueuedAt: number;
  replacesPlayId: null;
  source: 'gift' | 'follow' | 'share' | 'subscribe' | 'like' | 'chat';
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
  entry: {
    id: string;
    commandParams: Record<string, string>;
    keyboardKeys: readonly string[] | null;
    keyboardDurationMs: number | null;
  };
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
  /** Ends everything that runs or waits. */
  reset(reason: string): void;
  /** The streamer switched a kind off: its viewers' plays are gone, the streamer's own go on. */
  disable(kind: LuckyKind): void;
  onConfigChanged(): void;
  onGameSwitch(before: string | null, now: string | null): void;
  /** Plays pause while the game takes nothing. */
  noteModResult(gameId: string, result: LuckyFireResult): void;
  noteModHealthy(): void;
  refreshQueueState(): void;
}

/** A play as its pages draw it. */
export type LuckyPlay = { [field: string]: Plain } & { manual: boolean };

type Widget = LuckyLiveConfig['widgets'][number];
type Profile = LuckyLiveConfig['profiles'][number];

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
  getLiveCatalog(): {
    gameId: string;
    engine: string | null;
    byId: ReadonlyMap<string, GameCommand>;
    byCode: ReadonlyMap<string, GameCommand>;
  } | null;
  getWidget(kind: LuckyKind): Widget | null;
  getProfile(kind: LuckyKind, gameId: string): Profile | null;
  /** False when the trigger was deleted or switched off while its play waited. */
  isTriggerActive(kind: LuckyKind, triggerId: string): boolean;
  repetitionStaggerMs(engine: string | null): number;
  /** Shows a play on the stream; the streamer's own plays are shown by the interface, too. */
  postPlay(kind: LuckyKind, message: LuckyPlay): Promise<ApiResult<{ dispatched: boolean; reason?: string }>>;
  postCancel(kind: LuckyKind, playId: string): void;
  fire(request: LuckyFireRequest, onResult: (result: LuckyFireResult) => void): void;
  eventLog(trigger: string, label: string): void;
  /** How the queue of one kind stands, for the interface. */
  pushQueueState(state: Plain): void;
  /** Something that the streamer should hear of at once. */
  notify(notice: Plain): void;
  /** The service says that the widget is switched off. */
  onPolicyRefusal(kind: LuckyKind): void;
  isConfigUnavailable(): boolean;
}
