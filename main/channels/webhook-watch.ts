/*
 * Starts and stops webhook watches by game id; both handlers hand the request to `watches` and
 * confirm at once, without waiting for a result.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type { webhookWatchRows } from '#shared/channels/webhook-watch.ts';
import { ok } from '#shared/result.ts';
import type { WebhookWatches } from '../mods/diagnose/webhook-watch.ts';

export const webhookWatchChannels = ({
  watches,
}: {
  watches: WebhookWatches;
}): HandlersOf<typeof webhookWatchRows> => ({
  WEBHOOK_WATCH_START({ gameId, origin }) {
    watches.startWebhookWatch(gameId, origin);
    return ok({ success: true });
  },
  WEBHOOK_WATCH_STOP(gameId) {
    watches.stopWebhookWatch(gameId);
    return ok({ success: true });
  },
});
