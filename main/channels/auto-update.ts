/*
 * Connects the page's update requests to the auto-updater.
 */
import type { autoUpdateRows } from '#shared/channels/auto-update.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { AutoUpdater } from '../app/updates/auto-updater.ts';

export const autoUpdateChannels = ({
  updates,
}: {
  updates: AutoUpdater;
}): HandlersOf<typeof autoUpdateRows> => ({
  AUTO_UPDATE_GET_STATUS: updates.getAutoUpdateState,
  // The cast only satisfies the channel's type; the page isn't told whether a check began.
  AUTO_UPDATE_CHECK: () => updates.checkForUpdatesNow() as undefined,
  AUTO_UPDATE_INSTALL: updates.quitAndInstall,
});
