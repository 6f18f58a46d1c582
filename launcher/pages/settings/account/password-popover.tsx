import { useState } from 'react';
import { useChangePassword } from '#launcher/data/account.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';
import { Note } from '../parts.tsx';
import { ModalPopover } from '../popover.tsx';
import styles from './account.module.css';

const MIN_LENGTH = 8;

interface PasswordError {
  field: 'new' | 'confirm' | 'server';
  message: string;
}

interface Props {
  anchor: HTMLElement;
  /** Called also when the popover was closed meanwhile. */
  onChanged: () => void;
  onClose: () => void;
}

export function PasswordPopover({ anchor, onChanged, onClose }: Props) {
  const t = useT();
  const change = useChangePassword();
  const [currentPassword, setCurrent] = useState('');
  const [newPassword, setNew] = useState('');
  const [repeated, setRepeated] = useState('');
  const [error, setError] = useState<PasswordError | null>(null);
  const fields = [currentPassword, newPassword, repeated];
  const canSubmit = !change.isPending && fields.every(Boolean);

  function submit() {
    if (newPassword.length < MIN_LENGTH)
      return setError({ field: 'new', message: t('New password must be at least 8 characters.') });
    if (newPassword !== repeated)
      return setError({ field: 'confirm', message: t('Passwords do not match.') });
    setError(null);
    // The option runs only while this popover is mounted, so a late answer can't close a newer one.
    change
      .mutateAsync({ currentPassword, newPassword }, { onSuccess: onClose })
      .then(onChanged, (failure) =>
        setError({ field: 'server', message: errorText(failure, t('Failed to change password')) }),
      );
  }

  const errorOf = (field: PasswordError['field']) =>
    error?.field === field && (
      <Note icon="warn" tone="bad">
        {field === 'server' && <b>{t('Could not change your password.')} </b>}
        {error.message}
      </Note>
    );

  return (
    <ModalPopover
      anchor={anchor}
      label={t('Change your password')}
      className={styles.password}
      canDismiss={!change.isPending && !fields.some(Boolean)}
      ghost={<Button size="small">{t('Change')}</Button>}
      onClose={onClose}
    >
      <form
        onSubmit={(event) => {
          event.preventDefault();
          if (canSubmit) submit();
        }}
      >
        <header>
          <h3>{t('Change your password')}</h3>
          <p>{t("You'll stay signed in on this PC.")}</p>
        </header>
        <Field label={t('Current password')}>
          <TextInput
            type="password"
            autoComplete="current-password"
            value={currentPassword}
            onChange={setCurrent}
          />
        </Field>
        <div className={styles.pair}>
          <Field label={t('New password')} hint={t('At least 8 characters')} error={errorOf('new')}>
            <TextInput type="password" autoComplete="new-password" value={newPassword} onChange={setNew} />
          </Field>
          <Field label={t('Confirm new password')} error={errorOf('confirm')}>
            <TextInput
              type="password"
              autoComplete="new-password"
              placeholder={t('Type it again')}
              value={repeated}
              onChange={setRepeated}
            />
          </Field>
        </div>
        {errorOf('server')}
        <footer>
          <Button size="small" onClick={onClose}>
            {t('Cancel')}
          </Button>
          <Button type="submit" look="primary" size="small" busy={change.isPending} disabled={!canSubmit}>
            {change.isPending ? t('Saving...') : t('Update password')}
          </Button>
        </footer>
      </form>
    </ModalPopover>
  );
}
