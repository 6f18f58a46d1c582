import type { ConnectionStatus } from '#shared/account/connection.ts';
import type { LiveSessionStats, LiveState, LiveStatus, ModAuthState } from '#shared/live/session.ts';
import { LIVE_FAILURES } from '#shared/live/status-lines.ts';
import { errorText } from '#shared/result.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { changeTtsSettings, INITIAL_TTS_SETTINGS } from '#shared/tts/settings.ts';
import type { CommandHost } from '../mods/transport/command-routing.ts';
import type { ModAuth } from '../mods/transport/signature.ts';
import { doConnect, noteService } from './connection.ts';
import { CONNECTION_CANCELLED } from './connectors/connector.ts';
import { createLive, INITIAL_SWITCHES } from './create-live.ts';
import type { LuckyControls } from './feeds/lucky-session.ts';
import { luckyControls } from './feeds/lucky-session.ts';
import { cleanup, disconnect } from './lifecycle.ts';
import type { Live, LiveConfig, LiveDependencies, LiveSwitches } from './live.ts';
import { cancelDispatches, isActive } from './live.ts';
import { newLiveSession } from './session.ts';
import { beginFeeds, followConfig, startMuteWheel } from './session-course.ts';
import { sessionStats } from './session-stats.ts';
import { emitConnectionEvent, liveStatus, sendStatus, setState } from './status.ts';
import { updateTriggerIndexes } from './trigger-indexes.ts';

export type LiveConfigPatch = Partial<Omit<LiveConfig, 'username' | 'platform'>>;

/** The live session's interface for the rest of the application. The modules beside it do the work. */
export class LiveManager implements CommandHost {
  private readonly live: Live;
  /** The wheel and the cards of the running session. */
  readonly lucky: LuckyControls;

  constructor(deps: LiveDependencies) {
    this.live = createLive(deps);
    this.lucky = luckyControls(this.live);
  }

  /** Starts a session under the service's id. Fails with the reason that the streamer is shown. */
  async connect(config: LiveConfig, sessionId: string): Promise<void> {
    const { live } = this;
    cleanup(live);
    live.sessionId = sessionId;
    live.connection.earlyEndRetries = 0;
    live.config = config;
    live.session = newLiveSession(config, live.deps);
    beginFeeds(live);
    const connectId = ++live.connectId;
    setState(live, 'connecting');
    try {
      await doConnect(live);
      if (connectId !== live.connectId) throw new Error(CONNECTION_CANCELLED);
      startMuteWheel(live);
    } catch (error) {
      // Whoever overtook this attempt owns the state.
      if (connectId === live.connectId) {
        const reason = errorText(error, LIVE_FAILURES.failed);
        emitConnectionEvent(live, 'error', reason);
        cleanup(live);
        setState(live, 'disconnected', reason);
      }
      throw error;
    }
  }

  disconnect(reason?: string): void {
    disconnect(this.live, reason);
  }

  /** Changes the running session; the next event follows the new configuration. */
  updateConfig(patch: LiveConfigPatch): void {
    const { live } = this;
    const before = live.config;
    if (!before) return;
    const given = Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined));
    const config: LiveConfig = { ...before, ...given };
    const moved = config.gameId !== before.gameId || config.engine !== before.engine;
    if (moved && before.engine === 'keyboard' && before.gameId) {
      live.deps.keyboard?.clearQueueForGame(before.gameId);
      cancelDispatches(live);
    }
    live.config = config;
    updateTriggerIndexes(live.session.triggers, config, Object.keys(given));
    followConfig(live, before, Object.keys(given));
    if ('gameId' in given || 'engine' in given) this.notifyStatus();
  }

  patchMappings(change: (mappings: TriggerMapping[]) => TriggerMapping[]): void {
    if (this.live.config) this.updateConfig({ mappings: change([...this.live.config.mappings]) });
  }

  /** For a change of account: switches and speech settings don't carry over. */
  forgetSettings(): void {
    const { live } = this;
    Object.assign(live.switches, INITIAL_SWITCHES);
    live.tts = INITIAL_TTS_SETTINGS;
  }

  /** Takes the service's status from the heartbeat. */
  serviceChanged({ state }: ConnectionStatus): void {
    noteService(this.live, state === 'degraded');
  }

  notifyStatus(): void {
    sendStatus(this.live);
  }

  setModAuth(auth: ModAuth | null): void {
    this.live.modAuth = auth;
  }

  get modAuth(): ModAuth | null {
    return this.live.modAuth;
  }

  get modAuthState(): ModAuthState {
    return this.live.modAuthState;
  }
  set modAuthState(state: ModAuthState) {
    this.live.modAuthState = state;
    if (state === 'ok') this.live.lucky.engine.noteModHealthy();
  }

  get switches(): LiveSwitches {
    return this.live.switches;
  }

  get ttsSettings(): TtsSettings {
    return this.live.tts;
  }

  /** Applies from the next message on. Invalid values are clamped. */
  changeTtsSettings(change: Partial<TtsSettings>): void {
    const { live } = this;
    const wasOn = live.tts.enabled;
    live.tts = changeTtsSettings(live.tts, change);
    if (wasOn && !live.tts.enabled) live.speech.clear();
  }

  get sessionId(): string | null {
    return this.live.sessionId;
  }

  get currentState(): LiveState {
    return this.live.status.state;
  }

  /** As it is pushed to the interface. */
  get status(): LiveStatus {
    return liveStatus(this.live);
  }

  /** What is live now; null while nothing is. */
  get scope(): { sessionId: string; gameId: string | null } | null {
    const { sessionId } = this.live;
    return isActive(this.live) && sessionId ? { sessionId, gameId: this.activeGameId } : null;
  }

  get activeGameId(): string | null {
    return isActive(this.live) ? (this.live.config?.gameId ?? null) : null;
  }

  get connectedUsername(): string | null {
    return this.live.config?.username ?? null;
  }

  get sessionStats(): LiveSessionStats {
    return sessionStats(this.live);
  }
}
