/*
 * Takes a live session through its phases as ordered lists of small steps: beginning, new
 * connector, connected, changed configuration, end. All of them go through `runSteps`, so a step
 * that throws is logged and the next one still runs. The steps pass nothing to each other; they
 * work on `live`, where the session also keeps the functions that cancel its timers. The overlay
 * stream, the timers and the mute wheel that earlier phases start are stopped again by `endFeeds`.
 */
import { reconcileLikeGoalBars, sampleLikeGoals } from './audience/like-goal-bars.ts';
import { sweepStaleMaps } from './audience/sweep.ts';
import { prepareScares } from './effects/jumpscares.ts';
import { resyncOverlays, runStreamOverlays } from './feeds/stream-overlays.ts';
import type { Live, LiveConfig } from './live.ts';
import { isActive } from './live.ts';
import type { Effect } from './run-effects.ts';
import { runEffects } from './run-effects.ts';
import { liveCapabilities, livePlatform } from './status.ts';

const LIKE_GOAL_SAMPLE_MS = 4000;
const CLEANUP_INTERVAL_MS = 5 * 60_000;

type Step = Effect<void>;
/**
 * Steps take no event, hence `undefined`. The copy into an array lets callers pass a Set, whose
 * insertion order becomes the running order.
 */
const runSteps = (live: Live, steps: Iterable<Step>): void => runEffects(live, [...steps], undefined);

/** Called when the session has its configuration, before the platform is connected. */
export const beginFeeds = (live: Live): void =>
  runSteps(live, [startOverlayStream, prepareScares, retryBannerCards, startTimers]);

/** Called with every new connector, before it connects. */
export const resyncFeeds = (live: Live): void => runSteps(live, [reconcileLikeGoalBars, resyncOverlays]);

/** Called when the session has connected. */
export const startMuteWheel = (live: Live): void => runSteps(live, [beginMuteWheel]);

/** The steps that follow a change of the configuration in mid-stream, in this order. */
const FOLLOWERS: readonly [part: keyof LiveConfig, step: Step][] = [
  ['streamOverlays', configureOverlays],
  ['likeGoalBars', reconcileLikeGoalBars],
  ['jumpscareMappings', prepareScares],
  ['lucky', recheckPlays],
  ['commands', recheckPlays],
  ['gameId', changeOverlayGame],
];

/**
 * `live.config` must already be the new configuration when this is called, with the old one in
 * `before`: the game ids of the two are compared.
 */
export function followConfig(live: Live, before: LiveConfig, changed: readonly string[]): void {
  const gameId = live.config?.gameId ?? null;
  if (!isActive(live)) return;
  // Whoever followed during the last game may greet the new one.
  if (gameId !== before.gameId) live.session.followed.clear();
  // The order comes from `FOLLOWERS`, not from `changed`: if `gameId` and `streamOverlays` both
  // changed, the overlays get their configuration first and the game afterwards.
  const steps = FOLLOWERS.filter(([part]) => changed.includes(part)).map(([, step]) => step);
  // Runs after the followers at each change in an active session, even if the game stayed the same
  // and both ids are equal.
  const tellPlaysOfGame: Step = ({ lucky }) => lucky.engine.onGameSwitch(before.gameId, gameId);
  // The Set drops repeated steps: when `lucky` and `commands` both changed, `recheckPlays` is
  // selected twice but runs once, at its first place.
  runSteps(live, new Set([...steps, tellPlaysOfGame]));
}

/** The first step of a session's end, while its state is still there. */
export const endFeeds = (live: Live): void =>
  runSteps(live, [
    endMuteWheel,
    stopTimers,
    closeGiftReports,
    endOverlayStream,
    endPlays,
    silenceSpeech,
    dropWaitingWebhooks,
  ]);

/**
 * The configuration has to reach the engine before the start, so that the stream begins with it.
 */
function startOverlayStream(live: Live): void {
  const { gameId = null, streamOverlays = null } = live.config ?? {};
  // The output isn't needed: `startStream` returns the full state.
  live.deps.streamOverlays.setConfig(streamOverlays);
  const { roomLikeTotal } = liveCapabilities(live);
  runStreamOverlays(live, (engine) => engine.startStream(gameId, roomLikeTotal));
}

function configureOverlays(live: Live): void {
  runStreamOverlays(live, (engine) => engine.setConfig(live.config?.streamOverlays ?? null));
}

function changeOverlayGame(live: Live): void {
  runStreamOverlays(live, (engine) => engine.setGame(live.config?.gameId ?? null));
}

function recheckPlays({ lucky }: Live): void {
  lucky.engine.onConfigChanged();
}

function endOverlayStream(live: Live): void {
  runStreamOverlays(live, (engine) => engine.endStream());
}

function sampleOverlays(live: Live): void {
  runStreamOverlays(live, (engine) => engine.sample());
}

/**
 * Replaces the list without cancelling what was in it, so `stopTimers` has to come before a second
 * start.
 */
function startTimers(live: Live): void {
  const { clock } = live.deps;
  // Each tick goes through `runSteps`, so the like goals are still sampled when sampling the
  // overlays throws.
  live.session.timers = [
    clock.every(LIKE_GOAL_SAMPLE_MS, () => runSteps(live, [sampleOverlays, sampleLikeGoals])),
    clock.every(CLEANUP_INTERVAL_MS, () => runSteps(live, [sweepStaleMaps])),
  ];
}

/**
 * The list is emptied after cancelling, which makes a second call do nothing.
 */
function stopTimers({ session }: Live): void {
  for (const cancel of session.timers) cancel();
  session.timers = [];
}

/**
 * These constants may be named only inside functions that run later. `FOLLOWERS` is built while
 * the module loads, before they are initialized, so a step listed there must be an import or a
 * hoisted function.
 */
const retryBannerCards: Step = ({ deps }) => deps.telemetry.bannerCards?.tryAgain();
const beginMuteWheel: Step = (live) => live.deps.muteWheel.startSession(livePlatform(live));
const endMuteWheel: Step = ({ deps }) => deps.muteWheel.endSession();
const closeGiftReports: Step = ({ session }) => session.giftReports.flushAll();
const endPlays: Step = ({ lucky }) => lucky.engine.reset('disconnect');
const silenceSpeech: Step = ({ speech }) => speech.clear();
const dropWaitingWebhooks: Step = ({ session }) => session.webhookLanes.close();
