/*
 * Renders the update as a compact chip whose content follows the updater's state. The raw state is
 * checked for 'checking' first, then updateView reduces the rest to downloading, ready, failed or
 * nothing. Progress is shown even after a dismissal, which counts only for the ready and failed
 * chips. The caller owns the dismissal, while the failure part keeps its own state for the popover
 * and the copy button.
 */
import { useState } from 'react';
import type { AutoUpdateUiState } from '#launcher/data/auto-update.ts';
import { useAutoUpdateStatus, useInstallUpdate } from '#launcher/data/system.ts';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { WEBSITE_URL } from '#launcher/kit/product-links.mjs';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import { updateView } from '../notices/update-view.ts';
import { UpdateRing } from '../update-ring.tsx';
import { ErrorDetails } from './error-details.tsx';
import styles from './update-chip.module.css';
import { useUpdateLabel } from './update-label.ts';

interface Dismissal {
  /** Put away, until the update has arrived or failed. */
  isDismissed: boolean;
  /**
   * The chip doesn't hide itself. It disappears once the caller passes isDismissed as true.
   */
  onDismiss: () => void;
}

interface Props extends Dismissal {
  /**
   * Undefined, as before the first status arrives, draws nothing.
   */
  update: AutoUpdateUiState | undefined;
}

/** The application's update, while nobody is signed in. */
export function UpdateChip({ update, isDismissed, onDismiss }: Props) {
  const t = useT();
  // Has to be handled ahead of updateView, which returns null for this state and would leave the
  // chip empty.
  if (update?.state === 'checking') {
    return (
      <span role="status" className={styles.chip}>
        <Spinner />
        {t('Checking for updates…')}
      </span>
    );
  }
  const view = updateView(update);
  // Stands before the dismissal check on purpose of order: swapped, a dismissed chip would also
  // hide the progress.
  if (view?.kind === 'downloading') return <Download {...view} />;
  // From here on the view is ready or failed, the two that carry a close button.
  if (!view || isDismissed) return null;
  return (
    <span className={styles.chip} data-failed={view.kind === 'failed' || undefined}>
      {view.kind === 'ready' ? <Restart version={view.version} /> : <Failure {...view} />}
      <button type="button" className={styles.close} aria-label={t('Dismiss')} onClick={onDismiss}>
        <CxIcon name="x" size={14} />
      </button>
    </span>
  );
}

/**
 * Supplies the current status from the data hook, so UpdateChip itself can be rendered with any
 * state, as its tests do.
 */
export const LiveUpdateChip = (dismissal: Dismissal) => (
  <UpdateChip update={useAutoUpdateStatus().data} {...dismissal} />
);

/**
 * Without a version there is no tooltip. The label hook is called inside the markup, but on every
 * render and in the same place, as React's rules for hooks demand.
 */
function Download({ version, percent }: { version?: string; percent: number }) {
  const t = useT();
  return (
    <span
      role="status"
      className={styles.chip}
      title={version && t('Downloading version {version}', { version })}
    >
      <UpdateRing percent={percent} size={18} />
      {useUpdateLabel({ kind: 'downloading', percent })}
    </span>
  );
}

/**
 * The whole chip text is the button: a press starts the install mutation at once, with no question
 * in between.
 */
function Restart({ version }: { version: string }) {
  const t = useT();
  const install = useInstallUpdate();
  return (
    <button
      type="button"
      className={styles.restart}
      title={t('Restart to install version {version}', { version })}
      onClick={() => install.mutate()}
    >
      <UpdateRing percent={100} size={20}>
        <CxIcon name="check" size={11} />
      </UpdateRing>
      {useUpdateLabel({ kind: 'ready', version })}
    </button>
  );
}

function Failure({ message, isRefused }: { message: string; isRefused?: boolean }) {
  const t = useT();
  // Doubles as the open flag: null means closed, and an element means open and anchored there. A
  // press on Details stores the button itself, or null if the popover was open.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  // Lives here and not in ErrorDetails, which unmounts on closing. It is never set back to false,
  // so it lasts as long as this component stays mounted.
  const [isCopied, setCopied] = useState(false);
  return (
    <>
      <span role="status" className={styles.failure} title={message}>
        <CxIcon name="alert" size={16} />
        <b>{isRefused ? t("The update couldn't be installed.") : t('The update didn’t download.')}</b>
      </span>
      <a href={WEBSITE_URL} target="_blank" rel="noreferrer">
        {t('Get it from our site')}
      </a>
      <button
        type="button"
        className={styles.details}
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor ? null : currentTarget)}
      >
        {t('Details')}
        <CxIcon name="down" size={13} />
      </button>
      {anchor && (
        <ErrorDetails
          anchor={anchor}
          message={message}
          isCopied={isCopied}
          onCopied={() => setCopied(true)}
          onClose={() => setAnchor(null)}
        />
      )}
    </>
  );
}
