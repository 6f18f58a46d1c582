import { FOLLOWER_ALERT_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { FollowerAlertItem } from '#shared/stream-overlays/states.ts';
import { toOverlayViewer, viewerKey } from './events.ts';
import type { OverlayContext, OverlayTypeEngine } from './type-engine.ts';
import { overlaysOf, update } from './type-engine.ts';

export function followerAlertEngine(context: OverlayContext): OverlayTypeEngine {
  const alerted = new Set<string>();
  let seq = 0;
  let alerts: FollowerAlertItem[] = [];
  /** An overlay that is switched on in mid-stream doesn't replay the alerts before it. */
  let joinedAt = new Map<string, number>();

  const overlays = () => overlaysOf(context, 'follower_alert');
  const show = () =>
    overlays().map((overlay) => {
      const recent = alerts.filter((alert) => alert.seq > (joinedAt.get(overlay.id) ?? seq));
      return update(overlay, { stream: context.streamId, seq, recent, visible: true });
    });

  return {
    reconcile() {
      joinedAt = new Map(overlays().map(({ id }) => [id, joinedAt.get(id) ?? seq]));
      return show();
    },
    onFollow(viewer) {
      const key = viewerKey(viewer);
      if (key && alerted.has(key)) return [];
      if (key) alerted.add(key);
      alerts = [...alerts, { seq: ++seq, viewer: toOverlayViewer(viewer) }].slice(
        -FOLLOWER_ALERT_LIMITS.recent,
      );
      return show();
    },
  };
}
