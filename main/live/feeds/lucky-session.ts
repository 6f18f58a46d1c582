import { randomInt, randomUUID } from 'node:crypto';
import { commandPace } from '#shared/games/engines.ts';
import type { LuckyKind, LuckyLiveConfig, LuckyLiveWidget } from '#shared/lucky/live-config.ts';
import { withMembers } from '../../service/with-members.ts';
import type { Live, LiveDependencies } from '../live.ts';
import { isActive } from '../live.ts';
import { livePlatform } from '../status.ts';
import { onPlatform, updateTriggerIndexes } from '../trigger-indexes.ts';
import type { LuckyEngine, LuckyHost } from './lucky-engine.ts';
import { fireLuckyRepetition, fireLuckyTest } from './lucky-fires.ts';

/** A play that arrives later would seem unrelated to its trigger. */
const LUCKY_PLAY_POST_TIMEOUT_MS = 4000;

export interface LuckyState {
  engine: LuckyEngine;
  /** Reads the set-up again from the service. */
  refresh: () => void;
  /** It couldn't be read, and is being retried. */
  isConfigUnavailable: boolean;
}

const luckyConfig = (live: Live): LuckyLiveConfig | null =>
  isActive(live) ? (live.config?.lucky ?? null) : null;

const luckyWidget = (live: Live, kind: LuckyKind): LuckyLiveWidget | null =>
  luckyConfig(live)?.widgets.find((widget) => widget.kind === kind) ?? null;

function patchLuckyWidget(live: Live, kind: LuckyKind, patch: Partial<LuckyLiveWidget>): void {
  const { config, session } = live;
  if (!config?.lucky) return;
  const widgets = config.lucky.widgets.map((widget) =>
    widget.kind === kind ? { ...widget, ...patch } : widget,
  );
  live.config = { ...config, lucky: { ...config.lucky, widgets } };
  updateTriggerIndexes(session.triggers, live.config, ['lucky']);
}

/** The session's side of the wheel and the cards. */
export const luckyHost = (
  live: () => Live,
  { clock, log, push, service, isEnabled }: LiveDependencies,
): LuckyHost => ({
  clock,
  randomInt: (maxExclusive) => randomInt(maxExclusive),
  newPlayId: () => randomUUID(),
  log,
  isFlagOn: () => isEnabled('lucky.widgets'),
  getActiveGameId: () => (isActive(live()) ? (live().config?.gameId ?? null) : null),
  getLiveCatalog() {
    const { config, session } = live();
    if (!isActive(live()) || !config?.gameId) return null;
    const { commandsById: byId, commandsByCode: byCode } = session.triggers;
    return { gameId: config.gameId, engine: config.engine, byId, byCode };
  },
  getWidget: (kind) => luckyWidget(live(), kind),
  getProfile: (kind, gameId) =>
    luckyConfig(live())?.profiles.find((profile) => profile.kind === kind && profile.gameId === gameId) ??
    null,
  isTriggerActive: (kind, triggerId) =>
    Boolean(luckyWidget(live(), kind)?.enabled) &&
    onPlatform(luckyConfig(live())?.triggers ?? [], livePlatform(live())).some(
      (trigger) => trigger.kind === kind && trigger.id === triggerId && trigger.enabled,
    ),
  repetitionStaggerMs: (engine) => commandPace(engine).repetitionMs,
  async postPlay(kind, message) {
    if (message.manual) push('LUCKY_MANUAL_PLAY', { kind, message });
    const options = { timeoutMs: LUCKY_PLAY_POST_TIMEOUT_MS };
    return withMembers(
      ['dispatched'],
      await service.post(`/api/lucky-widgets/${kind}/play`, message, options),
    );
  },
  postCancel: (kind, playId) => void service.post(`/api/lucky-widgets/${kind}/cancel`, { playId }),
  fire(request, onResult) {
    if (request.mode === 'test') void fireLuckyTest(live(), request, onResult);
    else fireLuckyRepetition(live(), request, onResult);
  },
  eventLog: (trigger, label) => push('LIVE_EVENT_LOG', { trigger, label, timestamp: clock.now() }),
  pushQueueState: (state) => push('LUCKY_QUEUE_STATE', state),
  notify: (notice) => push('LUCKY_NOTICE', notice),
  onPolicyRefusal(kind) {
    patchLuckyWidget(live(), kind, { enabled: false });
    live().lucky.refresh();
  },
  isConfigUnavailable: () => live().lucky.isConfigUnavailable && isActive(live()),
});

/** The wheel and the cards of the running session, for those who set them up. */
export const luckyControls = (live: Live) => ({
  orchestrator: live.lucky.engine,
  get luckyConfig(): LuckyLiveConfig | null {
    return luckyConfig(live);
  },
  /** The streamer's switch takes effect at once, not with the next reload. */
  setLuckyEnabled(kind: LuckyKind, enabled: boolean): void {
    patchLuckyWidget(live, kind, { enabled });
    if (!enabled) live.lucky.engine.disable(kind);
  },
  setLuckyConfigUnavailable(isUnavailable: boolean): void {
    live.lucky.isConfigUnavailable = isUnavailable;
    live.lucky.engine.refreshQueueState();
  },
  set luckyRefresh(refresh: () => void) {
    live.lucky.refresh = refresh;
  },
});
export type LuckyControls = ReturnType<typeof luckyControls>;
