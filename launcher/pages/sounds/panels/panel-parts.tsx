/*
 * Header pieces that the rule panels share: the title block, a count of rules and a switch with
 * its state in words. The head sets titleId on its heading, so that the section around it can take
 * its name from there.
 */
import type { ReactNode } from 'react';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { SIconName } from '../parts.tsx';
import { Emblem } from '../parts.tsx';
import styles from './panel.module.css';

interface HeadProps {
  icon: SIconName;
  title: string;
  titleId: string;
  summary: ReactNode;
  children?: ReactNode;
}

export const PanelHead = ({ icon, title, titleId, summary, children }: HeadProps) => (
  <header className={styles.head}>
    <Emblem icon={icon} accent />
    <div className={styles.title}>
      <h2 id={titleId}>{title}</h2>
      <p className="ellipsis">{summary}</p>
    </div>
    {children}
  </header>
);

/**
 * Gives the count twice: the short form is hidden from screen readers, which get the full label
 * instead. A count of 5 with 3 on shows as "5 sounds · 3 on".
 */
export function RuleCount({
  count,
  noun,
  on,
  label,
}: {
  count: number;
  noun: string;
  on: number;
  label: string;
}) {
  const t = useT();
  return (
    <>
      <span aria-hidden>
        <b>{count}</b> {noun}{' '}
        <span className={styles.on}>
          · <b>{on}</b> {t('on')}
        </span>
      </span>
      <span className="visually-hidden">{label}</span>
    </>
  );
}

/** A switch with the word for its state. */
export function StateSwitch(toggle: { label: string; on: boolean; onChange: (on: boolean) => void }) {
  // While off, data-on is undefined and React leaves the attribute out, so a style can test for
  // its presence.
  const t = useT();
  return (
    <span className={styles.state} data-on={toggle.on || undefined}>
      <span aria-hidden>{toggle.on ? t('On') : t('Off')}</span>
      <Toggle {...toggle} />
    </span>
  );
}
