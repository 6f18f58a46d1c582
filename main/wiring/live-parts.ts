/*
 * Builds the live session's manager and connects it to the platforms, overlays, speech, game
 * commands and the interface's channels. The overlays come first, then the manager, the wheel and
 * cards, and last going live, since each takes finished pieces of those before it. A piece that
 * needs something created later gets a closure instead, and such a closure must not run until that
 * thing exists. The manager's web requests and gift reports wait for setImmediate, behind the
 * commands of the same turn.
 */
import { randomInt } from 'node:crypto';
import { foldNickname } from '#shared/nickname/game-nickname.ts';
import { watchLive } from '../account/live-watch.ts';
import { audioChannels } from '../channels/audio.ts';
import { giftChannels } from '../channels/gifts.ts';
import { scareWindowChannels } from '../channels/scare-window.ts';
import { twitchAccountChannels } from '../channels/twitch-account.ts';
import { watchGameLeft } from '../engines/bo3/events/inbox.ts';
import { createConnectorFactory } from '../live/connectors/factory.ts';
import { outsidePlatforms } from '../live/connectors/outside-platforms.ts';
import { createTwitchAccount } from '../live/connectors/twitch/account.ts';
import { getLiveGiftCatalog } from '../live/go-live/gift-catalogue.ts';
import { createGiftRegion } from '../live/go-live/gift-region.ts';
import { LiveManager } from '../live/live-manager.ts';
import { createLuckyOrchestrator } from '../lucky/orchestrator.ts';
import { getGamePort, getGameRuntime } from '../mods/game-registry.ts';
import { createGenerateTts } from '../tts/generate-tts.ts';
import type { Foundation } from './foundation.ts';
import type { GameParts } from './game-parts.ts';
import { joinGoLive } from './go-live-parts.ts';
import { joinLucky } from './lucky-parts.ts';
import { joinOverlays } from './overlay-parts.ts';

/** A gift's commands go out first: the game must not wait for webhooks and reports. */
const afterCommands = <T>(send: () => Promise<T>): Promise<T> =>
  new Promise<void>((resolve) => setImmediate(resolve)).then(send);

/** The live session: its connectors, its effects, and going live. */
export function joinLive(base: Foundation, games: GameParts, onStateChange: Parameters<typeof watchLive>[2]) {
  const {
    runtime,
    service,
    settings,
    sessionLog,
    scareWindow,
    catalogue,
    flags,
    reports,
    uploads,
    push,
    clock,
    log,
  } = base;
  const { host, inbox, mods, credentials, sendGameCommand, keyboard } = games;
  const generateTts = createGenerateTts({
    service,
    isPackaged: runtime.isPackaged,
    isEnabled: flags.isEnabled,
    reportTtsGeneration: reports.reportTtsGeneration,
    log,
  });

  // One object serves the account, the connector factory and the client id for the sign-in
  // channel, so all three work from the same platform settings.
  const outside = outsidePlatforms();
  // The connectors get this account's tokens and the interface's channel its signIn, so both must
  // come from the same instance.
  const twitch = createTwitchAccount({
    outside,
    userDataDir: runtime.folders.userData,
    cipher: runtime.secrets,
    clock,
    log,
  });

  // The overlays need the manager and the manager needs their engines. The closure breaks that
  // circle: passing manager itself would throw here, because the constant has no value yet.
  const overlays = joinOverlays(base, () => manager);
  const manager: LiveManager = new LiveManager({
    clock,
    // The upper bound of randomInt is exclusive, so the result lies from 0 up to, but never at, 1:
    // the largest draw, 4294967295, gives about 0.9999999998.
    random: () => randomInt(2 ** 32) / 2 ** 32,
    log,
    push: watchLive(
      watchGameLeft(push, () => manager.activeGameId, inbox.drop),
      () => manager.currentState,
      onStateChange,
    ),
    createConnector: createConnectorFactory({ service, clock, log, outside, twitchTokens: twitch.tokens }),
    isEnabled: flags.isEnabled,
    telemetry: reports.telemetry,
    service,
    fetch: (url, init) => afterCommands(() => host.fetch(url, init)),
    sendModCommand: mods.sendModCommand,
    specialDelivery: games.minecraft.delivery,
    getGamePort,
    mintAndInitMod: credentials.mintAndInitMod,
    keyboard,
    // The settings are read again for each name, so a change counts from the next name on without
    // a new manager.
    foldNickname: (name, gameId) => foldNickname(name, gameId, settings.getNicknameSettings()),
    // `live` is assigned further down; this works only because the session ends after joinLive has
    // returned.
    sessionEnded: (sessionId) => live.sessionEnded(sessionId),
    broadcastEnded: overlays.pages.offline.endLive,
    reportGift(sessionId, gift) {
      // Encoding keeps the id a single path segment: "a/b" becomes "a%2Fb".
      const path = `/api/sessions/${encodeURIComponent(sessionId)}/gift`;
      void afterCommands(() => service.post(path, gift));
    },
    reportGiftEvent: reports.reportGiftEvent,
    generateTts,
    // Decides whether a game can take commands, cheapest answer first: a remotely hosted game
    // passes at once, then a connected server's own state counts, and only then is the mod asked.
    // The parameter `host` hides the outer one here.
    createLucky: (host) =>
      createLuckyOrchestrator(host, async (engine, gameId) => {
        // The service alone reaches the games that it hosts: nothing on this machine could answer.
        if (getGameRuntime(gameId)?.engineConfig?.hosting === 'remote') return { ok: true };
        // Most Minecraft servers take commands without a mod that could be asked.
        const server = games.minecraft.servers.getServerState(gameId);
        return server.data.giftsConnected ? server : mods.checkModHealth(engine, getGamePort(gameId), gameId);
      }),
    sendTestCommand: (input) => sendGameCommand(input, manager),
    ...overlays.engines,
    scareWindow: { show: scareWindow.showJumpscare, prepare: scareWindow.prewarmOverlayWindow },
  });
  catalogue.keepLiveGame(() => manager.activeGameId);
  // Must follow the manager's construction, as joinLucky reads manager.lucky.orchestrator at once.
  const lucky = joinLucky(base, manager);
  const loadLiveGifts = () => getLiveGiftCatalog(service, settings.getTikTokRegion() ?? '');
  const region = createGiftRegion({ service, settings, manager, getLiveGiftCatalog: loadLiveGifts, log });
  const live = joinGoLive({
    service,
    catalogue,
    manager,
    settings,
    keyboard,
    uploads,
    pages: { ...overlays.pages, lucky: lucky.loader },
    generateTts,
    getLiveGiftCatalog: loadLiveGifts,
    initMod: mods.initMod,
    getGamePort,
    startGameServer: games.minecraft.servers.startForLive,
    lookForGame: games.operations.checkSetup,
    setStreamingSession: sessionLog.setStreamingSession,
    fetch: host.fetch,
    clock,
    log,
  });

  // `handlers` replaces the one spread in from `live`, which is why live.handlers is spread again
  // inside it. Where two groups share a channel name, the later one wins.
  return {
    ...live,
    manager,
    region,
    overlays,
    handlers: {
      ...live.handlers,
      ...lucky.handlers,
      ...overlays.handlers,
      ...audioChannels({ service, uploads, refreshLiveSounds: live.lists.audio.refresh }),
      ...giftChannels({ service, refreshLiveGifts: live.lists.gifts.refresh }),
      ...scareWindowChannels(base),
      ...twitchAccountChannels({
        signIn: twitch.signIn,
        clientId: outside.twitch.clientId,
        openExternal: host.openExternal,
      }),
    },
  };
}

export type LiveParts = ReturnType<typeof joinLive>;
