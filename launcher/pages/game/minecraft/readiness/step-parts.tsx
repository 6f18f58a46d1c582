import type { ButtonHTMLAttributes } from 'react';
import { QgIcon } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { StepIconButton } from '../../readiness/readiness-view.tsx';
import type { ReadinessCta } from '../../readiness/step.ts';
import styles from './readiness.module.css';

export function ControlGear({ onClick }: { onClick: () => void }) {
  const t = useT();
  return (
    <StepIconButton label={t('Server Control')} onClick={onClick}>
      <QgIcon name="gear" />
    </StepIconButton>
  );
}

/** Not `disabled` while busy: the focus comes back to it from its confirmation. */
export const StepLink = ({
  busy,
  onClick,
  ...rest
}: ButtonHTMLAttributes<HTMLButtonElement> & { busy: boolean }) => (
  <button
    type="button"
    className={styles.link}
    aria-disabled={busy}
    onClick={busy ? undefined : onClick}
    {...rest}
  />
);

export const CopyMark = ({ copied, size = 18 }: { copied: boolean; size?: number }) =>
  copied ? <QlIcon name="check" size={size} /> : <QgIcon name="copy" size={size} />;

export const startCta = (t: Translate, onClick: () => void): ReadinessCta => ({
  label: t('Start server'),
  lead: 'play',
  onClick,
});

/** Not `disabled`: the focus comes back to it from the dialog that started the server. */
export const waitCta = (label: string): ReadinessCta => ({ label, lead: 'spin', tone: 'secondary' });
