import { useEffect, useRef, useState } from 'react';
import { api } from '#launcher/data/api.ts';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { useAutoUpdateStatus } from '#launcher/data/system.ts';
import { useT } from '#launcher/kit/text.ts';

/** No update has begun to arrive by then: the streamer needs another way to it. */
const UPDATE_STALL_MS = 60_000;
const MOVING: readonly string[] = ['downloading', 'downloaded', 'error'];

/** Follows the update that this build can't go on without. */
export function useGateUpdateState(): { update: AutoUpdateUiState | undefined; lastPercent: number | null } {
  const t = useT();
  const { data: update } = useAutoUpdateStatus();
  const [isStalled, setStalled] = useState(false);
  const [lastPercent, setLastPercent] = useState<number | null>(null);
  const hasAsked = useRef(false);

  useEffect(() => {
    // Strict rendering comes by twice.
    if (!hasAsked.current) void api.checkForUpdates().catch(() => {});
    hasAsked.current = true;
    const stall = () => setStalled(true);
    const timer = setTimeout(stall, UPDATE_STALL_MS);
    const end = api.onAutoUpdateNotAvailable(stall);
    return () => {
      clearTimeout(timer);
      end();
    };
  }, []);

  const percent = update?.state === 'downloading' ? Math.round(update.info.percent) : null;
  if (percent !== null && percent !== lastPercent) setLastPercent(percent);

  if (!isStalled || MOVING.includes(update?.state ?? '')) return { update, lastPercent };
  return { update: { state: 'error', message: t('No update downloaded') }, lastPercent };
}
