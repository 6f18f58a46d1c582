import type { ReactNode } from 'react';
import { useId } from 'react';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { QsPanelError, QsPanelLoading } from '#launcher/kit/panel-states.tsx';
import { useT } from '#launcher/kit/text.ts';
import { WhIcon } from '../icons.tsx';
import type { WebhookRow } from '../model/rows.ts';
import { isFiring } from '../model/rows.ts';
import type { PageData } from '../model/use-page-data.ts';
import styles from './hooks-panel.module.css';
import { ColumnCaptions } from './row-list.tsx';
import { Surface } from './surface.tsx';

interface HideProps {
  hideOnLive: boolean;
  onHideOnLive: (hide: boolean) => void;
}

interface Props extends HideProps, Pick<PageData, 'state' | 'failure'> {
  rows: readonly WebhookRow[];
  platformName: string;
  /** Shown once the page is ready. */
  children: ReactNode;
}

export function HooksPanel({ state, failure, rows, platformName, children, ...hide }: Props) {
  const t = useT();
  const titleId = useId();
  return (
    <Surface className={styles.panel} aria-labelledby={titleId}>
      <header className={styles.head}>
        <h2 id={titleId}>{t('Your webhooks')}</h2>
        {state === 'ready' && <span className={styles.count}>{rows.length}</span>}
        <small className={styles.platform}>{t('on {platform}', { platform: platformName })}</small>
        {state === 'ready' && rows.length > 0 && (
          <>
            <Summary rows={rows} />
            <HideSwitch {...hide} />
          </>
        )}
      </header>
      {state === 'loading' && (
        <>
          <ColumnCaptions />
          <QsPanelLoading rows={4} label={t('Loading webhooks...')} />
        </>
      )}
      {state === 'error' && (
        <div className={styles.failed}>
          <QsPanelError
            title={t("Couldn't load your webhooks")}
            body={t('Check your internet connection, then try again.')}
            {...failure}
          />
        </div>
      )}
      {state === 'ready' && children}
    </Surface>
  );
}

function Summary({ rows }: Pick<Props, 'rows'>) {
  const t = useT();
  return (
    <ul className={styles.summary} aria-label={t('Webhook summary')}>
      <li>
        <b>{rows.length}</b> {t('Total')}
      </li>
      <li>
        <b>{rows.filter(isFiring).length}</b> {t('Active')}
      </li>
      <li>
        <b>{rows.filter(({ mapping }) => mapping.audioUploadId).length}</b> {t('With sound')}
      </li>
    </ul>
  );
}

function HideSwitch({ hideOnLive, onHideOnLive }: HideProps) {
  const t = useT();
  const id = useId();
  return (
    <div
      className={styles.hide}
      title={t(
        "Addresses can hold private keys. While you're LIVE they're hidden on this page, so viewers never see them.",
      )}
    >
      <WhIcon name="eyeoff" size={16} />
      <p>
        <label htmlFor={id}>{t('Hide addresses on LIVE')}</label>
        <small>{t('Saved on this PC')}</small>
      </p>
      <Toggle id={id} on={hideOnLive} onChange={onHideOnLive} />
    </div>
  );
}
