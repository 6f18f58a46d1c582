import type { Live } from '../live.ts';
import type { Viewer } from '../viewer.ts';

/** Lets the older overlays greet a new follower. */
export async function dispatchOverlayFollowerAlert(live: Live, { sender }: Viewer): Promise<void> {
  const { deps, session } = live;
  const { nickname, username } = sender;
  const answer = await deps.service.post<{ dispatched?: boolean; elementCount?: number } | null>(
    '/api/overlay-follower-alert',
    { nickname, username },
  );
  const isShown = answer.ok && answer.data?.dispatched === true && Number(answer.data.elementCount) > 0;
  if (!isShown || session !== live.session) return;
  const label = `Overlay alert sent for ${nickname}`;
  deps.push('LIVE_EVENT_LOG', { trigger: 'follower', label, timestamp: deps.clock.now() });
}
