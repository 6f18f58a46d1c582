import type { ButtonProps } from '#launcher/kit/button.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './catalogue.module.css';

interface Props extends Pick<ButtonProps, 'size' | 'className'> {
  /** In place of "Add to Library". */
  label?: string;
  isAdding: boolean;
  onAdd: () => void;
}

/** Not `disabled` while it waits: it keeps the focus for another try, and `useAddFlow` ignores a second press. */
export function AddButton({ label, isAdding, onAdd, ...look }: Props) {
  const t = useT();
  return (
    <Button
      {...look}
      look="primary"
      icon={<QlIcon name="plus" />}
      busy={isAdding}
      aria-disabled={isAdding || undefined}
      onClick={onAdd}
    >
      {isAdding ? t('Adding...') : (label ?? t('Add to Library'))}
    </Button>
  );
}

/** Why an action on a game failed; nothing without a message. */
export const FailureLine = ({ message }: { message: string | undefined }) =>
  message ? (
    <p className={styles.failure} role="alert">
      {message}
    </p>
  ) : null;
