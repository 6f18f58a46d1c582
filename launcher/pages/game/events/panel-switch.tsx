import type { ReactNode } from 'react';
import { useT } from '#launcher/kit/text.ts';
import styles from './panel-switch.module.css';

export type PanelView = 'gifts' | 'activity';

interface Props {
  active: PanelView;
  onPick: (view: PanelView) => void;
  giftCount: number;
  live: boolean;
}

/** Switches between gift events and live activity when the window is too narrow for both. */
export function PanelSwitch({ active, onPick, giftCount, live }: Props) {
  const t = useT();
  const choice = (view: PanelView, label: string, content: ReactNode) => (
    <button
      type="button"
      data-view={view}
      aria-pressed={view === active}
      title={label}
      onClick={() => onPick(view)}
    >
      {content}
    </button>
  );
  return (
    // biome-ignore lint/a11y/useSemanticElements: a button group, not a form's fieldset.
    <div role="group" aria-label={t('Show')} className={styles.switch}>
      {choice(
        'gifts',
        t('Gift events'),
        <>
          <span>{t('Gift events')}</span>
          <small>{giftCount}</small>
        </>,
      )}
      {choice(
        'activity',
        t('Live activity'),
        <>
          <i data-live={live || undefined} />
          <span>{t('Live activity')}</span>
        </>,
      )}
    </div>
  );
}
