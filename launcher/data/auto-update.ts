import { t } from '#launcher/kit/text.ts';
import type { AutoUpdateState } from '#shared/app/auto-update.ts';

/** The updater as the interface shows it. The percent may have a fraction. */
export type AutoUpdateUiState =
  /** `current`: the last check found nothing. `idle`: no check has answered yet. */
  | { state: 'idle' | 'checking' | 'current' }
  | { state: 'available' | 'downloaded'; info: { version: string } }
  | { state: 'downloading'; info: { version: string | null; percent: number } }
  /** `isRefused`: the download was fine, but its installer refused. */
  | { state: 'error'; message: string; isRefused?: boolean };

export function deriveAutoUpdateUiState(status: AutoUpdateState): AutoUpdateUiState {
  const { phase, availableVersion, downloadPercent, lastError, downloadedVersion, updateFailed } = status;
  if (downloadedVersion) return { state: 'downloaded', info: { version: downloadedVersion } };
  if (updateFailed || phase === 'error')
    return { state: 'error', message: lastError ?? t('Update failed'), isRefused: status.installRefused };
  if (phase === 'available' && availableVersion)
    return { state: 'available', info: { version: availableVersion } };
  if (phase === 'checking' || phase === 'available') return { state: 'checking' };
  if (phase === 'downloading')
    return { state: 'downloading', info: { version: availableVersion, percent: downloadPercent } };
  return { state: phase === 'not-available' ? 'current' : 'idle' };
}
