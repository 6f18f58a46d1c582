import type { ButtonHTMLAttributes, ReactNode } from 'react';
import styles from './button.module.css';
import { cx } from './cx.ts';

interface Props extends ButtonHTMLAttributes<HTMLButtonElement> {
  /** One primary button for each view. */
  look?: 'primary' | 'secondary' | 'quiet' | 'danger' | 'live';
  size?: 'normal' | 'small';
  icon?: ReactNode;
}

export function Button({ look = 'secondary', size = 'normal', icon, children, className, ...rest }: Props) {
  return (
    <button type="button" className={cx(styles.button, styles[look], styles[size], className)} {...rest}>
      {icon}
      {children}
    </button>
  );
}
