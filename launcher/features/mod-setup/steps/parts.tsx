import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { ErrorLine } from '#launcher/kit/error-line.tsx';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useFocusOnMount } from '#launcher/kit/use-focus-on-mount.ts';
import { cx } from '#shared/cx.ts';
import type { StepIconName } from './icons.ts';
import { StepIcon } from './icons.ts';
import styles from './steps.module.css';

interface StepProps {
  icon: StepIconName;
  title: string;
  lede?: ReactNode;
  /** Scrolls with the heading when the window is low. */
  details?: ReactNode;
  /** Always in view. */
  children: ReactNode;
}

/** The frame of every step. Its heading takes the focus when the step appears. */
export function Step({ icon, title, lede, details, children }: StepProps) {
  const heading = useFocusOnMount<HTMLHeadingElement>();
  return (
    <div className={styles.step}>
      <div className={styles.scrolled}>
        <h3 ref={heading} tabIndex={-1} className={styles.heading}>
          <StepIcon name={icon} size={20} />
          {title}
        </h3>
        {lede && <p>{lede}</p>}
        {details}
      </div>
      {children}
    </div>
  );
}

export interface Card {
  mark: StepIconName | 'spinner';
  tone?: 'success' | 'danger';
  title: string;
  detail?: string;
}

/** A live region: keep it mounted while its words change. */
export const StatusCard = ({ mark, tone, title, detail }: Card) => (
  <div className={styles.card} data-tone={tone} role="status">
    <span className={styles.mark}>
      {mark === 'spinner' ? <Spinner /> : <StepIcon name={mark} size={20} />}
    </span>
    <div>
      <strong>{title}</strong>
      {detail && <p>{detail}</p>}
    </div>
  </div>
);

interface NoticeProps {
  kind: 'info' | 'launch' | 'warning';
  title: string;
  children: ReactNode;
}

export const InstallNotice = ({ kind, title, children }: NoticeProps) => (
  <div className={cx(styles.notice, kind === 'warning' && styles.warning)}>
    <StepIcon name={kind} />
    <div>
      <h4>{title}</h4>
      <p>{children}</p>
    </div>
  </div>
);

/** An install, as its step sees it. */
export interface Install {
  isRunning: boolean;
  error: string | null;
  /** The error says what to do about it. */
  hasReason: boolean;
  start: () => void;
}

interface ControlsProps {
  card: Card;
  install: Install;
  /** Null: there is nothing to install. */
  label: string | null;
  look?: 'primary' | 'secondary';
}

export const InstallControls = ({ card, install, label, look = 'primary' }: ControlsProps) => (
  <>
    <StatusCard {...card} />
    <ErrorLine>{install.error}</ErrorLine>
    {label && (
      <div className={styles.actions}>
        <Button
          look={look}
          // Not `disabled`, which would drop the keyboard focus.
          aria-disabled={install.isRunning || undefined}
          onClick={() => install.isRunning || install.start()}
        >
          {label}
        </Button>
      </div>
    )}
  </>
);
