import type { ApiResult } from '#shared/result.ts';
import { ok } from '#shared/result.ts';
import { STREAM_OVERLAY_REQUEST_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { StreamOverlayProgressItem } from '#shared/stream-overlays/records.ts';
import { coalesced } from '../service/coalesced.ts';
import type { ServiceClient } from '../service/service-client.ts';
import { confirmed } from '../service/with-members.ts';

const PROGRESS_TIMEOUT_MS = 5000;

/** One request at a time, so that no state overtakes a newer one. Only each overlay's newest pending state is sent. */
export function createProgressPoster(service: Pick<ServiceClient, 'post'>) {
  const waiting = new Map<string, StreamOverlayProgressItem>();

  const posts = coalesced(async (): Promise<ApiResult> => {
    const left = [...waiting.values()];
    waiting.clear();
    while (left.length) {
      const items = left.splice(0, STREAM_OVERLAY_REQUEST_LIMITS.progressMaxItems);
      const answer = confirmed(
        await service.post('/api/stream-overlays/progress', { items }, { timeoutMs: PROGRESS_TIMEOUT_MS }),
      );
      if (!answer.ok) return answer;
    }
    return ok(null);
  });

  return {
    /** Resolves to a success once these states, or newer ones, are delivered. */
    post(items: readonly StreamOverlayProgressItem[]): Promise<ApiResult> {
      for (const item of items) {
        const justCompleted = item.justCompleted || Boolean(waiting.get(item.overlayId)?.justCompleted);
        waiting.set(item.overlayId, { ...item, justCompleted });
      }
      return posts.run();
    },
    settled: posts.settled,
  };
}

export type ProgressPoster = ReturnType<typeof createProgressPoster>;
