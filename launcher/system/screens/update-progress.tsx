/*
 * Shows the state of an update as one line of text above a progress bar. The phase chooses the
 * line, while the update state supplies the live percentage and the error. Once the download is no
 * longer running, the last known percentage stands in, so a stopped bar stays where it was.
 */
import type { ReactNode } from 'react';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { QsIcon } from '#launcher/kit/icons/screen-icons.tsx';
import bar from '#launcher/kit/progress.module.css';
import { rich } from '#launcher/kit/rich-text.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './update-progress.module.css';

export type UpdatePhase = 'downloading' | 'ready' | 'failed';

const MESSAGE_LIMIT = 40;
/**
 * A message of 41 characters keeps 40 and gains an ellipsis, while one of 40 stays whole. The full
 * text remains in the title.
 */
const shortened = (message: string): string =>
  message.length > MESSAGE_LIMIT ? `${message.slice(0, MESSAGE_LIMIT)}…` : message;

interface Props {
  phase: UpdatePhase;
  update: AutoUpdateUiState | undefined;
  lastPercent: number;
}

/** How far the new version has come. */
export function UpdateProgress({ phase, update, lastPercent }: Props) {
  const t = useT();
  // Rounded and then held between 0 and 100, as it is also the width of the bar: 62.6 becomes 63,
  // and 100.7 becomes 100.
  const percent =
    update?.state === 'downloading'
      ? Math.min(100, Math.max(0, Math.round(update.info.percent)))
      : lastPercent;
  const bold = (text: string): ReactNode => <b>{text}</b>;
  const isRefused = update?.state === 'error' && update.isRefused;
  // A refused update was not interrupted on its way, so it gets its own sentence. Where it stopped
  // is added only above 0 percent.
  const stopped = bold(isRefused ? t("The update couldn't be installed.") : t('Download stopped'));
  return (
    <div className={cx(styles.progress, styles[phase])}>
      {phase === 'downloading' && (
        <p>
          <Spinner />
          <span>{rich(t('{percent} downloaded'), { percent: bold(t('{value}%', { value: percent })) })}</span>
        </p>
      )}
      {phase === 'ready' && (
        <p>
          <QsIcon name="check" />
          <span>{rich(t('{downloaded}, ready to install'), { downloaded: bold(t('Downloaded')) })}</span>
        </p>
      )}
      {phase === 'failed' && (
        <p>
          <QsIcon name="alert" />
          <span>
            {lastPercent > 0
              ? rich(t('{stopped} at {percent}'), { stopped, percent: t('{value}%', { value: lastPercent }) })
              : stopped}
          </span>
          {update?.state === 'error' && update.message && (
            <small className="ellipsis" title={update.message}>
              {shortened(update.message)}
            </small>
          )}
        </p>
      )}
      <div className={bar.track}>
        <i style={{ width: `${phase === 'ready' ? 100 : percent}%` }} />
      </div>
    </div>
  );
}
