/*
 * Lays out one numbered step of a form, with its label and counter in a head row above the
 * controls.
 */
import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './new-ticket.module.css';

interface Props {
  number: number;
  label: ReactNode;
  /**
   * Ties the label to a single control by its id. Without one the label is plain text.
   */
  controlId?: string;
  counter: string;
  className?: string;
  children: ReactNode;
}

export const FormStep = ({ number, label, controlId, counter, className, children }: Props) => (
  <div className={cx(styles.step, className)}>
    <div className={styles.stepHead}>
      <i aria-hidden>{number}</i>
      {controlId ? <label htmlFor={controlId}>{label}</label> : <span>{label}</span>}
      <small>{counter}</small>
    </div>
    {children}
  </div>
);
