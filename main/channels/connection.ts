/*
 * Connects the page to the heartbeat and the presence, and wraps the settings handlers so that two
 * of them also trigger a heartbeat. The wrapper returns a new table and leaves the given one
 * unchanged.
 */
import type { connectionRows } from '#shared/channels/connection.ts';
import type { settingsRows } from '#shared/channels/settings.ts';
import type { HandlersOf } from '#shared/channels/table.ts';
import type { Heartbeat } from '../account/heartbeat.ts';
import type { Presence } from '../account/presence.ts';

interface Operations {
  heartbeat: Pick<Heartbeat, 'getStatus' | 'retry'>;
  presence: Pick<Presence, 'setView'>;
}

export const connectionChannels = ({
  heartbeat,
  presence,
}: Operations): HandlersOf<typeof connectionRows> => ({
  CONNECTION_STATUS_GET: heartbeat.getStatus,
  CONNECTION_RETRY: heartbeat.retry,
  // A view without a game is passed on with null, not undefined.
  PRESENCE_VIEW_UPDATE: (view, gameId) => presence.setView(view, gameId ?? null),
});

/** Sends a heartbeat at once when the language or the gift region changes. */
export const announceSettings = (
  channels: HandlersOf<typeof settingsRows>,
  heartbeat: Pick<Heartbeat, 'beatNow'>,
): HandlersOf<typeof settingsRows> => ({
  ...channels,
  // Replaces the handler spread in above. The heartbeat follows only a successful change, and its
  // result doesn't affect the answer to the page.
  async SET_APP_LANGUAGE(language) {
    const answer = await channels.SET_APP_LANGUAGE(language);
    if (answer.ok) heartbeat.beatNow({ languageChanged: true });
    return answer;
  },
  async SET_TIKTOK_REGION(region) {
    const answer = await channels.SET_TIKTOK_REGION(region);
    if (answer.ok) heartbeat.beatNow({ tiktokRegionChanged: true });
    return answer;
  },
});
