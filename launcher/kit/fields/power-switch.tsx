import type { ComponentProps, ReactNode } from 'react';
import { useT } from '../text.ts';
import styles from './power-switch.module.css';
import { Toggle } from './switch.tsx';

interface PowerSwitchProps extends ComponentProps<typeof Toggle> {
  /** Ignores presses without being disabled, which would drop the focus. */
  busy?: boolean;
  /** In place of "On" and "Off". */
  children?: ReactNode;
}

/** Turns a whole feature on or off, in its page's head. */
export function PowerSwitch({ busy, onChange, children, ...toggle }: PowerSwitchProps) {
  const t = useT();
  return (
    <div className={styles.power} data-on={toggle.on} aria-busy={busy}>
      <span className="ellipsis">{children ?? (toggle.on ? t('On') : t('Off'))}</span>
      <Toggle {...toggle} onChange={(on) => busy || onChange(on)} />
    </div>
  );
}
