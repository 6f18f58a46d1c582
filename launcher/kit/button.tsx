import type { AnchorHTMLAttributes, ButtonHTMLAttributes, ReactNode, Ref } from 'react';
import { cx } from '#shared/cx.ts';
import styles from './button.module.css';
import { Spinner } from './spinner.tsx';

interface Look {
  /** One primary button for each view. */
  look?: 'primary' | 'secondary' | 'quiet' | 'ghost' | 'danger' | 'live' | 'link';
  size?: 'normal' | 'small';
  icon?: ReactNode;
}

export interface ButtonProps extends ButtonHTMLAttributes<HTMLButtonElement>, Look {
  /** Shows a spinner in place of the icon. Doesn't disable the button. */
  busy?: boolean;
  ref?: Ref<HTMLButtonElement>;
}

export function Button(props: ButtonProps) {
  const { look = 'secondary', size = 'normal', icon, busy, children, className, ...rest } = props;
  return (
    <button
      type="button"
      className={cx(styles.button, styles[look], styles[size], className)}
      aria-busy={busy || undefined}
      {...rest}
    >
      {busy ? <Spinner /> : icon}
      {children}
    </button>
  );
}

interface LinkButtonProps extends AnchorHTMLAttributes<HTMLAnchorElement>, Look {
  href: string;
}

/** A button that opens an external URL. */
export const LinkButton = ({
  look = 'secondary',
  size = 'normal',
  icon,
  children,
  className,
  ...rest
}: LinkButtonProps) => (
  <a
    className={cx(styles.button, styles[look], styles[size], className)}
    target="_blank"
    rel="noreferrer"
    {...rest}
  >
    {icon}
    {children}
  </a>
);

interface IconButtonProps extends Omit<ButtonProps, 'icon' | 'children'> {
  /** The accessible name, and the tooltip. */
  label: string;
  children: ReactNode;
}

/** Square, with nothing but an icon. */
export const IconButton = ({ label, className, children, ...rest }: IconButtonProps) => (
  <Button aria-label={label} title={label} className={cx(styles.square, className)} {...rest}>
    {children}
  </Button>
);
