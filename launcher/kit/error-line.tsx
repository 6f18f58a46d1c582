/*
 * Renders a message as an alert with a warning icon, or nothing when its children are falsy.
 */
import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './error-line.module.css';
import { PopIcon } from './icons/popup-icons.tsx';
import { reveal } from './reveal.ts';

interface Props {
  /**
   * Besides the styling hook, a tone keeps `reveal` from being attached to the line.
   */
  tone?: 'warning';
  className?: string;
  children: ReactNode;
}

/** What failed, in one line; nothing without a text. */
export const ErrorLine = ({ tone, className, children }: Props) =>
  children ? (
    <p ref={tone ? undefined : reveal} className={cx(styles.line, className)} data-tone={tone} role="alert">
      <PopIcon name="warn" />
      <span>{children}</span>
    </p>
  ) : null;
