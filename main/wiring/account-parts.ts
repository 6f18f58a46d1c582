import { createAccount } from '../account/account.ts';
import { accountChannels } from '../channels/account.ts';
import { announceSettings, connectionChannels } from '../channels/connection.ts';
import { announceHostedGames } from '../channels/hosted-games.ts';
import { legalChannels } from '../channels/legal.ts';
import { settingsChannels } from '../channels/settings.ts';
import { isGameOpRunning } from '../mods/operations/game-ops-lock.ts';
import type { Foundation } from './foundation.ts';
import type { GameParts } from './game-parts.ts';
import type { LiveParts } from './live-parts.ts';

/** Signing in and out, and the settings that are sent to the service. */
export function joinAccount(base: Foundation, { hostedGames }: GameParts, live: LiveParts) {
  const { service, settings, flags, uploads, reports, deepLinks, log } = base;
  const account = createAccount({
    ...base,
    manager: live.manager,
    goLive: live.goLive,
    isTransferring: () => uploads.isBusy() || isGameOpRunning(),
    flushReports: () => Promise.all([reports.flushGiftEvents(), reports.flushTelemetry()]),
    forgetSettings() {
      live.effectSettings.forget();
      live.overlays.forget();
      // They would keep running under the next streamer's account.
      hostedGames.closeAllRemoteGameWindows();
    },
  });
  deepLinks.onHandOver(account.handOver);

  return {
    account,
    handlers: {
      ...announceHostedGames(
        accountChannels({ service, signIn: account.signIn, flags, deepLinks }),
        hostedGames,
      ),
      ...connectionChannels(account),
      ...legalChannels({ legal: account.legal, log }),
      ...announceSettings(settingsChannels({ settings, region: live.region }), account.heartbeat),
    },
  };
}
