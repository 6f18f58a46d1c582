/*
 * Wraps the primary `Button` for forms, swapping its text and icon while `pending` is true.
 */
import { Button } from './button.tsx';
import type { QsIconName } from './icons/screen-icons.tsx';
import { QsIcon } from './icons/screen-icons.tsx';
import styles from './submit-button.module.css';

interface Props {
  pending: boolean;
  idle: string;
  /**
   * Without it the idle text stays while pending.
   */
  busy?: string;
  icon?: QsIconName;
  /**
   * The icon goes to `Button`, pending or not; otherwise it follows the text and is left out while
   * pending.
   */
  iconFirst?: boolean;
  type?: 'submit' | 'button';
  onClick?: () => void;
}

/** Never disabled: the forms ignore a submit while one is pending. */
export function SubmitButton(props: Props) {
  const { pending, idle, busy = idle, icon = 'arrow', iconFirst, type = 'submit', onClick } = props;
  const drawn = <QsIcon name={icon} />;
  return (
    <Button
      look="primary"
      type={type}
      className={styles.submit}
      busy={pending}
      icon={iconFirst && drawn}
      onClick={onClick}
    >
      {pending ? busy : idle}
      {!pending && !iconFirst && drawn}
    </Button>
  );
}
