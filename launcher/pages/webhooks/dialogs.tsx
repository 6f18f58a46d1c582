/*
 * Holds the dialogs that delete a webhook, delete a profile and rename a profile. The work itself
 * is done by the callbacks they are given. The delete dialogs only word the question and leave the
 * rest to `QgConfirm`, while the rename dialog runs its own form and closes once the callback
 * reports success.
 */
import type { FormEvent } from 'react';
import { useId, useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { QgConfirm, QgDialog } from '#launcher/kit/dialog/dialog.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { WEBHOOK_PROFILE_LIMITS } from '#shared/rules/effects.ts';
import { WhIcon } from './icons.tsx';
import type { ProfileView } from './model/rows.ts';

interface ConfirmProps {
  name: string;
  onConfirm: () => Promise<unknown>;
  onClose: () => void;
}

/**
 * `actions` is all of the props but the name, so a prop added to `ConfirmProps` reaches
 * `QgConfirm` without a change here.
 */
export function DeleteWebhookDialog({ name, ...actions }: ConfirmProps) {
  const t = useT();
  return (
    <QgConfirm
      title={t('Delete {name}?', { name })}
      confirmLabel={t('Delete')}
      confirmIcon={<WhIcon name="trash" />}
      {...actions}
    >
      {t("This can't be undone.")}
    </QgConfirm>
  );
}

/** `count` is of all platforms, since all go with the profile. */
export function DeleteProfileDialog({ name, count, ...actions }: ConfirmProps & { count: number }) {
  // Zero has a sentence of its own; otherwise the count picks the wording, as in "Its 1 webhook
  // is" and "Its 3 webhooks are".
  const t = useT();
  return (
    <QgConfirm
      title={t('Delete {profile}?', { profile: name })}
      confirmLabel={t('Delete profile')}
      confirmIcon={<WhIcon name="trash" />}
      {...actions}
    >
      {count === 0
        ? t("It has no webhooks. This can't be undone.")
        : tCount(
            count,
            "Its {count} webhook is deleted with it. This can't be undone.",
            "Its {count} webhooks are deleted with it. This can't be undone.",
          )}
    </QgConfirm>
  );
}

interface RenameProps {
  profile: ProfileView;
  /** Resolves to whether it was renamed. */
  onRename: (typed: string) => Promise<boolean>;
  onClose: () => void;
}

export function RenameProfileDialog({ profile, onRename, onClose }: RenameProps) {
  const t = useT();
  // The submit button sits in the footer, outside the form, and is tied to it by this id.
  const formId = useId();
  // A profile without a stored name starts out empty, with its shown name as the placeholder.
  const [typed, setTyped] = useState(profile.storedName ?? '');
  const [isBusy, setBusy] = useState(false);
  const isOpen = useIsMounted();

  async function submit(event: FormEvent): Promise<void> {
    event.preventDefault();
    // The busy button is only `aria-disabled`, and Enter submits too, so this check is what stops
    // a second rename.
    if (isBusy) return;
    setBusy(true);
    const isRenamed = await onRename(typed);
    setBusy(false);
    // The dialog may have been closed during the wait, and then `onClose` mustn't run again. After
    // a refusal it stays open with the typed name.
    if (isRenamed && isOpen()) onClose();
  }

  return (
    <QgDialog
      title={t('Rename {profile}', { profile: profile.name })}
      onClose={onClose}
      footer={
        <>
          <Button onClick={onClose}>{t('Cancel')}</Button>
          <Button type="submit" form={formId} look="primary" busy={isBusy} aria-disabled={isBusy}>
            {t('Rename')}
          </Button>
        </>
      }
    >
      <form id={formId} onSubmit={submit}>
        <Field label={t('Profile name')}>
          <TextInput
            value={typed}
            placeholder={profile.name}
            maxLength={WEBHOOK_PROFILE_LIMITS.nameLength}
            onFocus={({ target }) => target.select()}
            onChange={setTyped}
          />
        </Field>
      </form>
    </QgDialog>
  );
}
