/*
 * Draws a strip of profile buttons for switching and adding, and gives the active profile a menu
 * for renaming and deleting. Which profile is active comes from the props; this component only
 * keeps what is open. A menu choice stores the profile in `renaming` or `deleting`, which opens
 * the matching dialog, and the dialog's answer goes to the actions from `useProfileActions`.
 */
import { useState } from 'react';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import chips from '#launcher/kit/fields/chips.module.css';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { QgMenuItem, QgMenuRule, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { plain, Rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { profileOf } from '#shared/rules/effects.ts';
import { DeleteProfileDialog, RenameProfileDialog } from '../dialogs.tsx';
import { WhIcon } from '../icons.tsx';
import type { ProfileView } from '../model/rows.ts';
import { useProfileActions } from '../model/use-actions.ts';
import styles from './profile-bar.module.css';
import { Dot } from './surface.tsx';

interface Props {
  /**
   * At most one is expected to be active: `running` takes the first active one, while each button
   * checks its own flag.
   */
  profiles: readonly ProfileView[];
  /** Of every platform. */
  webhooks: readonly WebhookMapping[];
  /**
   * Not read here, only handed to `useProfileActions`.
   */
  mayBeLive: boolean;
}

export function ProfileBar({ profiles, webhooks, mayBeLive }: Props) {
  const t = useT();
  // While `isAdding` is true, a further click on New profile does nothing, so one wait can't
  // create two profiles. The number passed to `newProfile` is the count plus one: with 3 profiles
  // it gets 4.
  const actions = useProfileActions(mayBeLive);
  // Only the active profile has a menu button. The popover also checks that the menu's id is the
  // running profile's, so if another profile becomes active while it is open, it disappears
  // instead of acting on the wrong one.
  const menu = useMenu();
  // Holds the profile as it was when the menu item was chosen, so the dialog keeps its target even
  // if another profile becomes active. Null means closed.
  const [renaming, setRenaming] = useState<ProfileView | null>(null);
  // The dialog also needs this id to be in `profiles` still, so it goes away once the profile
  // does. Its count covers the webhooks that `profileOf` assigns to this id: 2 out of 5, for
  // example, gives 2.
  const [deleting, setDeleting] = useState<ProfileView | null>(null);
  // State, not a ref: setting the element renders again, and `useScrollCut` then gets the strip
  // instead of the null of the first render.
  const [strip, setStrip] = useState<HTMLElement | null>(null);
  useScrollCut(strip);
  // Undefined when no profile is active; the sentence and the popover are then left out.
  const running = profiles.find(({ active }) => active);

  return (
    <div className={styles.bar}>
      <fieldset
        ref={setStrip}
        className={cx(chips.chips, styles.profiles)}
        aria-label={t('Webhook profiles')}
      >
        <span>{t('Profile')}</span>
        {profiles.map((profile) => (
          <div key={profile.id}>
            <button
              type="button"
              aria-pressed={profile.active}
              title={profile.active ? t('Running now') : t('Switch to {profile}', { profile: profile.name })}
              onClick={() => profile.active || actions.switchProfile(profile)}
            >
              {profile.active && <Dot tone="ok" />}
              <span className="ellipsis">{profile.name}</span> <small>{profile.count}</small>
            </button>
            {profile.active && (
              <IconButton
                label={t('More for {profile}', { profile: profile.name })}
                className={styles.more}
                {...menu.button(profile.id)}
              >
                <WhIcon name="more" />
              </IconButton>
            )}
          </div>
        ))}
        <Button
          className={styles.add}
          icon={<WhIcon name="plus" />}
          busy={actions.isAdding}
          onClick={() => actions.isAdding || actions.newProfile(profiles.length + 1)}
        >
          {t('New profile')}
        </Button>
      </fieldset>
      {running && (
        <Rich
          text={t('Only **{profile}** is running. The others wait until you switch.', {
            profile: plain(running.name),
          })}
        />
      )}
      {running && menu.anchor && menu.id === running.id && (
        <QgPopover anchor={menu.anchor} label={running.name} onClose={menu.close}>
          <QgMenuItem
            icon={<WhIcon name="edit" size={16} />}
            onClick={menu.choose(() => setRenaming(running))}
          >
            {t('Rename…')}
          </QgMenuItem>
          {!running.isDefault && (
            <>
              <QgMenuRule />
              <QgMenuItem
                danger
                icon={<WhIcon name="trash" size={16} />}
                onClick={menu.choose(() => setDeleting(running))}
              >
                {t('Delete profile…')}
              </QgMenuItem>
            </>
          )}
        </QgPopover>
      )}
      {renaming && (
        <RenameProfileDialog
          profile={renaming}
          onRename={(typed) => actions.renameProfile(renaming, typed)}
          onClose={() => setRenaming(null)}
        />
      )}
      {deleting && profiles.some(({ id }) => id === deleting.id) && (
        <DeleteProfileDialog
          name={deleting.name}
          count={webhooks.filter((webhook) => profileOf(webhook) === deleting.id).length}
          onConfirm={() => actions.deleteProfile(deleting)}
          onClose={() => setDeleting(null)}
        />
      )}
    </div>
  );
}
