/*
 * Wraps TextInput as a password field whose button switches the input between the types "password"
 * and "text", and reports the Caps Lock state with each key event.
 */
import { useState } from 'react';
import { QsIcon } from '../icons/screen-icons.tsx';
import { useT } from '../text.ts';
import styles from './text-input.module.css';
import type { TextInputProps } from './text-input.tsx';
import { TextInput } from './text-input.tsx';

/**
 * Icon, type, trailing and onKey are set by the component itself, after the caller's props.
 */
type Props = Omit<TextInputProps, 'icon' | 'type' | 'trailing' | 'suffix' | 'onKey'> & {
  /**
   * Called on key down and key up alike, so nothing is known before the first key.
   */
  onCapsLock: (on: boolean) => void;
};

/** A password field with a show/hide button. */
export function PasswordInput({ onCapsLock, ...props }: Props) {
  const t = useT();
  const [visible, setVisible] = useState(false);
  return (
    <TextInput
      {...props}
      icon={<QsIcon name="lock" />}
      type={visible ? 'text' : 'password'}
      onKey={(event) => onCapsLock(event.getModifierState('CapsLock'))}
      trailing={
        <button
          type="button"
          className={styles.inner}
          aria-pressed={visible}
          aria-label={visible ? t('Hide password') : t('Show password')}
          onClick={() => setVisible(!visible)}
        >
          <QsIcon name={visible ? 'eyeOff' : 'eye'} />
          {visible ? t('Hide') : t('Show')}
        </button>
      }
    />
  );
}
