/*
 * Decides whether a session is on air and renders its badge, which reads LIVE for any state but
 * `reconnecting`, even `disconnected`.
 */
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LiveState } from '#shared/live/session.ts';

export const isOnAir = (state: LiveState): boolean => state === 'connected' || state === 'reconnecting';

export function LiveBadge({ state }: { state: LiveState }) {
  const t = useT();
  return state === 'reconnecting' ? (
    <Pill tone="warn">{t('Reconnecting')}</Pill>
  ) : (
    <Pill tone="live">{t('LIVE')}</Pill>
  );
}
