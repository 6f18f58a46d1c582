/*
 * Shows the app's version, a line on how its update is going, and a button to restart once an
 * update has been downloaded. updateView turns the updater's state into a tone and texts, and
 * UpdateLine draws them; a dev build skips that mapping. Restarting is left to useRestart, which
 * is told whether a stream is live and returns a question that the card renders.
 */
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { isLiveState, useLiveStatus } from '#launcher/data/live.ts';
import { useAutoUpdateStatus } from '#launcher/data/system.ts';
import { useRestart } from '#launcher/features/updates/use-restart.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { SettingsIcon } from '../icons.ts';
import styles from './version-card.module.css';

/**
 * What UpdateLine needs besides the version. `extra` follows the status after a dot; `tooltip`,
 * when given, replaces the hover text made from those two.
 */
interface UpdateView {
  tone: 'ok' | 'warn' | 'off';
  status: string;
  extra?: string;
  tooltip?: string;
}

function updateView(update: AutoUpdateUiState | undefined, t: Translate): UpdateView {
  switch (update?.state) {
    case 'current':
      return { tone: 'ok', status: t('Up to date'), extra: t('updates install on close') };
    case 'checking':
      return { tone: 'off', status: t('Checking for updates…') };
    case 'available':
      return { tone: 'warn', status: t('Update {version} available — starting download…', update.info) };
    case 'downloading':
      // Progress can be a fraction, so it is rounded: 42.6 shows as 43%.
      return {
        tone: 'warn',
        status: t('Downloading update… {percent}%', { percent: Math.round(update.info.percent) }),
      };
    case 'downloaded':
      return { tone: 'warn', status: t('Update {version} is ready', update.info) };
    case 'error':
      return { tone: 'warn', status: t('Update failed'), tooltip: update.message };
    // Also taken while no status has arrived and `update` is undefined, so the line has a text
    // from the start.
    default:
      return { tone: 'off', status: t('Updates install by themselves') };
  }
}

/** The version, and how its update goes. */
export function VersionCard({ onWhatsNew }: { onWhatsNew: () => void }) {
  const t = useT();
  const { version, dev } = useAppVersionInfo();
  const { data: update } = useAutoUpdateStatus();
  const { restart, question } = useRestart(isLiveState(useLiveStatus().data));
  // Dev mode wins over whatever the updater reports, and the same flag hides the restart button
  // below.
  const view: UpdateView = dev ? { tone: 'off', status: t('DEV MODE') } : updateView(update, t);
  // `version &&` passes a missing version on as it is, where the template alone would print
  // "vnull"; "1.0.0" becomes "v1.0.0".
  return (
    <div className={styles.card}>
      <QsMark className={styles.mark} />
      <UpdateLine version={version && `v${version}`} {...view} />
      <div className={styles.actions}>
        {!dev && update?.state === 'downloaded' && (
          <Button look="primary" size="small" onClick={restart}>
            {t('Restart to update')}
          </Button>
        )}
        <Button look="link" size="small" onClick={onWhatsNew}>
          {t("What's new")}
          <SettingsIcon name="right" />
        </Button>
      </div>
      {question}
    </div>
  );
}

/**
 * The hover text repeats the whole line, as in "Up to date · updates install on close", because
 * the visible one can be cut short. The version is written in two places, each under its own
 * class, so that the stylesheet can choose.
 */
const UpdateLine = ({ version, tone, status, extra, tooltip }: UpdateView & { version: string | null }) => (
  <div className={styles.line} title={tooltip ?? (extra ? `${status} · ${extra}` : status)}>
    <b>
      <span className={styles.wide}>Kelvori</span>
      <span className={styles.narrow}>{version}</span>
    </b>
    <small className="ellipsis" data-tone={tone}>
      {version && <span className={styles.version}>{version} · </span>}
      {status}
      {extra && <span className={styles.extra}> · {extra}</span>}
    </small>
  </div>
);
