import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPauseReason, LuckyRestingEntry } from '#shared/lucky/queue-state.ts';
import { idleState } from '#shared/lucky/queue-state.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import type { LuckyHost, LuckyQueueItem } from '../live/feeds/lucky-engine.ts';
import { LuckyQueue } from './queue.ts';
import { Timer } from './timer.ts';

export type DropReason =
  | 'queue full'
  | 'game changed'
  | 'game not responding'
  | 'waited too long'
  | 'turned off'
  | 'trigger removed'
  | 'not live on a game';

export interface LuckyKindState {
  queue: LuckyQueue;
  /** Gifts that found the queue full, and fire without an animation. */
  backlog: LuckyQueueItem[];
  backlogTimer: Timer;
  /** Paused, because nothing can be picked on the live game. */
  noProfile: boolean;
  /** The start of the held plays' time limit. It lies in the future while they wait for a rest to end. */
  heldSince: number | null;
  rests: Set<LuckyRestingEntry>;
  recheckTimer: Timer;
  /** Games about which the streamer was told that nothing can be picked. */
  noticedGames: Set<string>;
  warnedNoWidget: boolean;
  dropped: number;
  /** Not yet in the activity log. */
  pendingDrops: Map<DropReason, number>;
  dropLogTimer: Timer;
  pushTimer: Timer;
  /** The queue state as JSON. */
  lastPushed: string;
}

/** A play whose winner is picked. */
export interface LuckyActivePlay {
  playId: string;
  item: LuckyQueueItem;
  gameId: string;
  engine: string | null;
  /** "test" is sent like a manual command; "none" only animates. */
  fireMode: 'live' | 'test' | 'none';
  entry: LuckyEntry;
  command: GameCommand | null;
  label: string;
  repetitions: number;
  fired: number;
  /** The rest that its harsh entry began. */
  rest: LuckyRestingEntry | null;
  /** Its outcome is in the activity log: it has fired, or landed with nothing to fire. */
  logged: boolean;
  /** From the backlog: no stage, no post. */
  instant: boolean;
  cancelled: boolean;
  /** Its next fire, or its landing. */
  timer: Timer;
}

export interface LuckyStageSlot {
  playId: string;
  item: LuckyQueueItem;
  startedAt: number;
  /** It stays here after its last fire, until the stage is released. */
  play: LuckyActivePlay | null;
  watchdog: Timer;
  releaseTimer: Timer;
}

/** The health check of a game's mod. */
export type AskMod = (engine: string, gameId: string) => Promise<{ ok: boolean }>;

/** The orchestrator's state. */
export interface Lucky {
  readonly host: LuckyHost;
  readonly askMod: AskMod | undefined;
  readonly kinds: Record<LuckyKind, LuckyKindState>;
  /** One play at a time, across both kinds. */
  stage: LuckyStageSlot | null;
  /** Plays whose fires or landing are pending. */
  readonly plays: Set<LuckyActivePlay>;
  readonly startNext: () => void;
  readonly startTimer: Timer;
  readonly expiryTimer: Timer;
  /** Hard failures in a row on the live game. */
  modFailures: number;
  /** Pauses both kinds. With `letsOneThrough`, the next held play starts all the same. */
  modFailing: { gameId: string; code: string; announced: boolean; letsOneThrough: boolean } | null;
  readonly trialTimer: Timer;
  /** Orders plays that arrived in the same millisecond. */
  readonly arrival: WeakMap<LuckyQueueItem, number>;
  arrivals: number;
}

const newKindState = (kind: LuckyKind, { clock }: LuckyHost): LuckyKindState => ({
  queue: new LuckyQueue(),
  backlog: [],
  backlogTimer: new Timer(clock),
  noProfile: false,
  heldSince: null,
  rests: new Set(),
  recheckTimer: new Timer(clock),
  noticedGames: new Set(),
  warnedNoWidget: false,
  dropped: 0,
  pendingDrops: new Map(),
  dropLogTimer: new Timer(clock),
  pushTimer: new Timer(clock),
  lastPushed: JSON.stringify(idleState(kind)),
});

export const newLucky = (host: LuckyHost, askMod: AskMod | undefined, startNext: () => void): Lucky => ({
  host,
  askMod,
  kinds: { wheel: newKindState('wheel', host), cards: newKindState('cards', host) },
  stage: null,
  plays: new Set(),
  startNext,
  startTimer: new Timer(host.clock),
  expiryTimer: new Timer(host.clock),
  modFailures: 0,
  modFailing: null,
  trialTimer: new Timer(host.clock),
  arrival: new WeakMap(),
  arrivals: 0,
});

export function pausedReason(lucky: Lucky, kind: LuckyKind): LuckyPauseReason | null {
  if (lucky.modFailing) return 'mod_failing';
  return lucky.kinds[kind].noProfile ? 'no_profile' : null;
}

/** Those with fires pending, and the one on stage, which may be past its last fire. */
export const runningPlays = ({ plays, stage }: Lucky): LuckyActivePlay[] => [
  ...new Set(stage?.play ? [...plays, stage.play] : plays),
];

export const hasWork = ({ stage, plays, kinds }: Lucky): boolean =>
  stage !== null ||
  plays.size > 0 ||
  Object.values(kinds).some(({ queue, backlog }) => queue.size > 0 || backlog.length > 0);

/** The rests of a kind that haven't ended, on every game. */
export const restingEntries = ({ kinds, host }: Lucky, kind: LuckyKind): LuckyRestingEntry[] =>
  [...kinds[kind].rests].filter(({ until }) => until > host.clock.now());

export function nextRestEnd(lucky: Lucky, kind: LuckyKind, gameId: string | null): number | null {
  const ends = restingEntries(lucky, kind).flatMap((rest) => (rest.gameId === gameId ? rest.until : []));
  return ends.length > 0 ? Math.min(...ends) : null;
}
