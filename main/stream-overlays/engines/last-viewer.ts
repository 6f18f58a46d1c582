import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import type { OverlayEventViewer } from '../../live/feeds/overlay-engine.ts';
import { toOverlayViewer, viewerKey } from './events.ts';
import type { OverlayContext, OverlayTypeEngine, OverlayUpdate } from './type-engine.ts';
import { updateAll } from './type-engine.ts';

export function lastViewerEngine(
  context: OverlayContext,
  type: 'last_follower' | 'last_sharer' | 'last_liker',
): OverlayTypeEngine {
  let viewer: OverlayViewer | null = null;
  const reconcile = () => updateAll(context, type, { viewer, visible: true });

  function take(newest: OverlayEventViewer): OverlayUpdate[] {
    viewer = toOverlayViewer(newest);
    return reconcile();
  }

  const shown = {
    last_follower: { onFollow: take },
    last_sharer: { onShare: take },
    last_liker: {
      onLikeBatch: (liker: OverlayEventViewer, count: number) =>
        count > 0 && viewerKey(liker) ? take(liker) : [],
    },
  };
  return { reconcile, ...shown[type] };
}
