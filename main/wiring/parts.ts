/*
 * Puts the main process together in order of need: the foundation, Minecraft, the games, the live
 * session and then the account, each built from those before it. What comes out is one table of
 * channel handlers, two start actions and the list of shutdown tasks.
 */
import type { ChannelHandlers } from '../channels/registry.ts';
import { stopGameOps } from '../mods/operations/game-ops-lock.ts';
import { joinAccount } from './account-parts.ts';
import { appHandlers } from './app-parts.ts';
import type { Dependencies } from './foundation.ts';
import { joinFoundation } from './foundation.ts';
import { gameHandlers, joinGames } from './game-parts.ts';
import { joinLive } from './live-parts.ts';
import { joinMinecraft } from './minecraft-parts.ts';
import type { ShutdownTask } from './shutdown.ts';

interface Parts {
  /** Begins the account check for which the window will ask first. */
  askForAccount(): void;
  findMovedServers(): Promise<void>;
  /** The handlers of the interface's channels. */
  handlers: ChannelHandlers;
  /** Shutdown tasks, in the order in which they start. */
  endings: ShutdownTask[];
}

/** Joins the parts of the main process by hand. Nothing runs yet: the interface's requests start the work. */
export function joinParts(deps: Dependencies): Parts {
  const base = joinFoundation(deps);
  const minecraft = joinMinecraft(base);
  const games = joinGames(base, minecraft);
  // The account needs the live parts, and the live parts report their state to the account. The
  // closure looks `account` up when the state changes, so no change may be reported before the
  // next line has finished; it would throw.
  const live = joinLive(base, games, (state) => account.liveChanged(state));
  const { account, handlers: accountHandlers } = joinAccount(base, games, live);

  const { scareWindow, reports, settings } = base;
  const { hostedGames, watches, inbox, keyboard } = games;
  // In `handlers` a later group wins over an earlier one with the same channel name. In `endings`
  // the order matters because each task's synchronous part is done before the next starts: the
  // live session begins to end before the reports are flushed.
  return {
    askForAccount: account.signIn.askAhead,
    findMovedServers: minecraft.servers.findMovedServers,
    handlers: {
      ...appHandlers(base),
      ...accountHandlers,
      ...gameHandlers(base, games, live),
      ...minecraft.handlers,
      ...live.handlers,
    },
    endings: [
      { name: 'scare window', run: scareWindow.markOverlayShutdown },
      { name: 'in-app games', run: hostedGames.closeAllInternalGameWindows },
      { name: 'remote games', run: hostedGames.closeAllRemoteGameWindows },
      { name: 'webhook watches', run: watches.stopAllWebhookWatches },
      { name: 'live session', run: live.goLive.endLive },
      ...live.overlays.endings,
      minecraft.ending,
      { name: 'live reports', run: reports.flushTelemetry },
      { name: 'gift reports', run: reports.flushGiftEvents },
      { name: 'waiting events', run: () => inbox.drop() },
      { name: 'heartbeat', run: account.heartbeat.stopHeartbeat },
      { name: 'keyboard', run: () => keyboard.stop() },
      { name: 'game operations', run: stopGameOps },
      { name: 'device settings', run: settings.settled },
    ],
  };
}
