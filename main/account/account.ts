/*
 * Builds the parts that depend on the signed-in streamer and connects them with each other, with
 * the runtime's events and with the push channel. The heartbeat reports an expired session to the
 * sign-in, which in turn is given the heartbeat, the flags and the legal documents. Changes of
 * flags and of connection status are pushed on from here. The caller reports the start and end of
 * a live connection through `liveChanged`.
 */
import type { AppWindow, Runtime } from '#runtime/runtime.ts';
import type { Push } from '#shared/channels/table.ts';
import type { Clock } from '#shared/clock.ts';
import { dialogTranslator } from '../app/dialog-texts.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import type { SessionLog } from '../app/session-log/session-log.ts';
import type { LiveManager } from '../live/live-manager.ts';
import type { Catalogue } from '../service/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { createSignInGeneration } from '../service/sign-in-generation.ts';
import type { FeatureFlags } from './feature-flags.ts';
import { createHandOver } from './hand-over.ts';
import { createHeartbeat } from './heartbeat.ts';
import { createLegalDocuments } from './legal-documents.ts';
import { createPresence } from './presence.ts';
import { createSignIn } from './sign-in.ts';

interface Dependencies {
  runtime: Pick<Runtime, 'ask' | 'locale' | 'on' | 'web'>;
  service: ServiceClient;
  settings: LocalSettings;
  catalogue: Catalogue;
  flags: FeatureFlags;
  manager: LiveManager;
  goLive: { endLive(): Promise<unknown> };
  sessionLog: Pick<SessionLog, 'log' | 'setUserContext'>;
  /**
   * `current` is null while there is no window.
   */
  mainWindow: { current(): AppWindow | null; focus(): void };
  /** An upload or a download is in progress. */
  isTransferring(): boolean;
  flushReports(): Promise<unknown>;
  forgetSettings(): void;
  push: Push;
  version: string;
  clock: Clock;
}

/** Joins everything that depends on who is signed in. */
export function createAccount(deps: Dependencies) {
  const { runtime, service, flags, manager, sessionLog, push, clock } = deps;
  const { log } = sessionLog;
  // The heartbeat and the sign-in must get the same object, so that a change of generation made
  // through one is seen by the other.
  const generation = createSignInGeneration();
  const legal = createLegalDocuments(service);
  const presence = createPresence({ ...deps, live: manager, locale: runtime.locale });
  const heartbeat = createHeartbeat({
    service,
    presence,
    flags,
    generation,
    // `signIn` is created further down. The arrow function reads it only when a session expires;
    // reading it here directly would throw.
    onSessionExpired: () => void signIn.handleSessionExpired('heartbeat'),
    onStatus(status) {
      push('CONNECTION_STATUS_CHANGED', status);
      manager.serviceChanged(status);
    },
    dropConnections: () => runtime.web.dropConnections(),
    isTransferring: deps.isTransferring,
    clock,
    log,
  });
  const isLive = () => manager.currentState !== 'disconnected';
  const signIn = createSignIn({
    service,
    catalogue: deps.catalogue,
    flags,
    legal,
    heartbeat,
    generation,
    companions: {
      setLogUser: (userId) => sessionLog.setUserContext(userId, userId ? undefined : null),
      pushSessionExpired: () => push('AUTH_SESSION_EXPIRED', undefined),
      isLive,
      endLive: deps.goLive.endLive,
      flushReports: deps.flushReports,
      forgetSettings: deps.forgetSettings,
    },
    clock,
    log,
  });

  flags.onFeatureFlagsChanged((snapshot) => {
    // The snapshot is null after the flags were cleared, and is then logged as no revision and no
    // flags.
    const { revision = null, flags: served = {} } = snapshot ?? {};
    log('info', snapshot ? 'feature flags updated' : 'feature flags cleared', { revision, flags: served });
    // Sends the values in effect, not the served ones: after clearing, these are the defaults,
    // under the revision 'defaults'.
    push('FEATURE_FLAGS_CHANGED', flags.getRendererFlagSnapshot());
  });
  // The status may be stale after a sleep or in the background.
  runtime.on('resume', () => heartbeat.beatNow());
  runtime.on('focus', () => heartbeat.beatNow());

  return {
    signIn,
    legal,
    presence,
    heartbeat,
    handOver: createHandOver({
      ...deps,
      // The wrapper calls `ask` on `runtime`, so a method that uses `this` keeps it.
      ask: (...question) => runtime.ask(...question),
      translate: dialogTranslator(deps.settings),
      signIn,
      isLive,
    }),
    // Beats on both changes, so that the service needn't wait for the next regular beat; the
    // sign-in is told of the end alone.
    liveChanged(state: 'connected' | 'disconnected'): void {
      heartbeat.beatNow();
      if (state === 'disconnected') signIn.liveEnded();
    },
  };
}
