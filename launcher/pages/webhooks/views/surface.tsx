/*
 * Styled building blocks that share one CSS module: a section that joins a caller's class to its
 * own, a paragraph, and a dot that hands its tone to the stylesheet.
 */
import type { ComponentProps } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './surface.module.css';

/** One of the page's three regions. */
export const Surface = ({ className, ...section }: ComponentProps<'section'>) => (
  <section className={cx(styles.surface, className)} {...section} />
);

export const Caption = ({ children }: Pick<ComponentProps<'p'>, 'children'>) => (
  <p className={styles.caption}>{children}</p>
);

export const Dot = ({ tone }: { tone: 'ok' | 'warn' | 'bad' }) => (
  <i className={styles.dot} data-tone={tone} />
);
