import type { Clock } from '#shared/clock.ts';
import type { Log } from '#shared/log.ts';
import type { ApiResult } from '#shared/result.ts';
import { testViewerPicture } from '#shared/rules/test-viewer.ts';
import type { LocalSettings } from '../app/local-settings.ts';
import { classicOverlayChannels } from '../channels/classic-overlays.ts';
import { gameLinkChannels } from '../channels/game-links.ts';
import { jumpscareChannels } from '../channels/jumpscares.ts';
import { liveChannels } from '../channels/live.ts';
import { soundOverlapChannels } from '../channels/sound-overlap.ts';
import { soundboardChannels } from '../channels/soundboard.ts';
import { createWebhookTest } from '../channels/test-webhook.ts';
import { triggerMappingChannels } from '../channels/trigger-mappings.ts';
import { ttsChannels } from '../channels/tts.ts';
import { webhookMappingChannels } from '../channels/webhook-mappings.ts';
import { createBannerGame } from '../live/go-live/banner-game.ts';
import { createEffectSettings } from '../live/go-live/effect-settings.ts';
import { createGameSwitch } from '../live/go-live/game-switch.ts';
import type { GiftCatalog } from '../live/go-live/gift-catalogue.ts';
import { createGoLive } from '../live/go-live/go-live.ts';
import { createLiveGames } from '../live/go-live/live-game.ts';
import { createLiveLists } from '../live/go-live/live-lists.ts';
import { createModHandshake } from '../live/go-live/mod-handshake.ts';
import type { OverlayPages } from '../live/go-live/overlay-pages.ts';
import { createSessionStop } from '../live/go-live/streaming-session.ts';
import type { LiveManager } from '../live/live-manager.ts';
import type { KeyboardDispatcher } from '../mods/keyboard/dispatcher.ts';
import type { ModTransport } from '../mods/transport/command-transport.ts';
import type { Catalogue } from '../service/catalogue.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { Uploads } from '../service/uploads/uploads.ts';
import type { GenerateTts } from '../tts/generate-tts.ts';

interface Dependencies {
  service: ServiceClient;
  catalogue: Catalogue;
  manager: LiveManager;
  settings: LocalSettings;
  keyboard: KeyboardDispatcher;
  uploads: Uploads;
  pages: OverlayPages;
  generateTts: GenerateTts;
  getLiveGiftCatalog(): Promise<ApiResult<GiftCatalog>>;
  initMod: ModTransport['initMod'];
  getGamePort(gameId: string): number | undefined;
  startGameServer(gameId: string): unknown;
  lookForGame(gameId: string): unknown;
  setStreamingSession(sessionId: string | null): void;
  fetch(url: string, init?: RequestInit): Promise<Response>;
  clock: Clock;
  log: Log;
}

/** Joins what brings the streamer's rules and settings into a live session, and keeps them current there. */
export function joinGoLive(deps: Dependencies) {
  const { service, manager, clock } = deps;
  const effectSettings = createEffectSettings(deps);
  const lists = createLiveLists({ ...deps, webhookSettings: effectSettings.webhooks });
  const stopSession = createSessionStop(deps);
  const sequence = {
    ...deps,
    lists,
    games: createLiveGames(deps),
    handshake: createModHandshake(deps),
    pushBannerActiveGame: createBannerGame(deps),
  };
  const goLive = createGoLive({ ...sequence, settings: effectSettings, stopSession });
  const switchLiveGame = createGameSwitch(sequence);
  const testWebhook = createWebhookTest({
    fetch: deps.fetch,
    now: clock.now,
    avatarUrl: testViewerPicture(service.API_BASE_URL),
  });
  const rules = { ...deps, effectSettings, lists };

  return {
    goLive,
    lists,
    effectSettings,
    sessionEnded(sessionId: string): void {
      deps.setStreamingSession(null);
      void stopSession(sessionId);
    },
    handlers: {
      ...classicOverlayChannels(rules),
      ...gameLinkChannels({ service }),
      ...jumpscareChannels(rules),
      ...liveChannels({ ...deps, goLive, switchLiveGame }),
      ...soundboardChannels(rules),
      ...soundOverlapChannels(rules),
      ...triggerMappingChannels({ service, manager, liveMappings: lists.mappings }),
      ...ttsChannels(rules),
      ...webhookMappingChannels({ ...rules, testWebhook }),
    },
  };
}
