/*
 * Builds the page's writes: the master switch, the actions on webhooks and those on profiles. Row
 * and profile actions go through attempt, which turns a rejection into a notification and a
 * boolean, so their follow-up steps run only after a success. Saving from the editor lets the
 * rejection through, and the master switch exposes its error as a value. Names in the messages are
 * worked out like the titles in the list, so users recognise the webhook that is meant.
 */
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useRecordWrite } from '#launcher/data/saving/record-write.ts';
import { useRuleWrites } from '#launcher/data/saving/rule-writes.ts';
import * as writes from '#launcher/data/webhook-writes.ts';
import { useT } from '#launcher/kit/text.ts';
import { notify } from '#launcher/kit/toast/notify.ts';
import type { WebhookMapping } from '#shared/rules/effects.ts';
import { platformOf } from '#shared/rules/effects.ts';
import { setTestOutcome } from '../request/outcome.ts';
import type { WebhookDraft } from './draft.ts';
import { draftOf, savePayload } from './draft.ts';
import type { ProfileView } from './rows.ts';
import { titleOf } from './rows.ts';
import type { PageData } from './use-page-data.ts';

const OWN_ERRORS = { showsOwnErrors: true };

/** Resolves to whether the write succeeded; a failure is told under `failedTo`. */
const attempt = (write: Promise<unknown>, failedTo: string): Promise<boolean> =>
  write.then(
    () => true,
    (error: unknown) => {
      notifyFailure(error, failedTo);
      return false;
    },
  );

export type MasterSwitch = ReturnType<typeof useMasterSwitch>;

export function useMasterSwitch(on: boolean) {
  const { mutate, isPending, error } = useRecordWrite(writes.setWebhooksEnabled, OWN_ERRORS);
  return {
    on,
    saving: isPending,
    /** Why the last save failed. */
    failure: error?.message ?? null,
    // A press while a save is pending is ignored. The new value is the opposite of what the caller
    // passed as on, which this hook doesn't change itself.
    toggle: () => void (isPending || mutate(!on)),
  };
}

export function useWebhookActions({ platform, gifts, profiles, activeProfileId }: PageData) {
  const t = useT();
  const { create, update, remove } = useRuleWrites(writes.webhookWrites);
  const nameOf = (mapping: WebhookMapping) => ({ name: titleOf(mapping, gifts) });
  const tellMoved = (mapping: WebhookMapping, to: ProfileView) =>
    notify.success(t('Moved {name} to {profile}', { ...nameOf(mapping), profile: to.name }));

  async function duplicate(mapping: WebhookMapping, profileId: string): Promise<void> {
    // Going through a draft drops the id, so this becomes a webhook of its own. The target profile
    // follows the spread to replace the source's, and the platform is added because a draft has
    // none.
    const { id } = await create({
      ...savePayload(draftOf(mapping)),
      profileId,
      platform: platformOf(mapping),
    });
    // The service creates every webhook switched on.
    if (!mapping.enabled) await update({ id, enabled: false });
  }

  return {
    /** Rejects on failure, which the editor shows. */
    async saveDraft(
      stored: WebhookMapping | null,
      draft: WebhookDraft,
      form: string,
    ): Promise<WebhookMapping> {
      // The payload leaves out enabled, so an update has to add it back from the draft; a new
      // webhook is sent without it.
      const saved = stored
        ? await update({ ...savePayload(draft), id: stored.id, enabled: draft.enabled })
        : await create({ ...savePayload(draft), platform }, form);
      // The list shows only the active profile, so a webhook saved into another one disappears
      // from view and the user is told where it went.
      const home = profiles.find(({ id }) => id === draft.profileId);
      if (home && home.id !== activeProfileId) tellMoved(saved, home);
      return saved;
    },
    toggleRow: (mapping: WebhookMapping) =>
      attempt(
        update({ id: mapping.id, enabled: !mapping.enabled }),
        t("Couldn't change {name}", nameOf(mapping)),
      ),
    async removeRow(mapping: WebhookMapping): Promise<boolean> {
      const isRemoved = await attempt(remove(mapping.id), t("Couldn't delete {name}", nameOf(mapping)));
      // Cleared only once the webhook is gone, so a failed deletion keeps the last test result on
      // its row.
      if (isRemoved) setTestOutcome(mapping.id, null);
      return isRemoved;
    },
    async moveRow(mapping: WebhookMapping, to: ProfileView): Promise<void> {
      const moved = update({ id: mapping.id, profileId: to.id });
      // The success message waits for the write, because attempt has already reported a failure by
      // the time it resolves to false.
      if (await attempt(moved, t("Couldn't move {name}", nameOf(mapping)))) tellMoved(mapping, to);
    },
    async copyRow(mapping: WebhookMapping, to: ProfileView): Promise<void> {
      if (await attempt(duplicate(mapping, to.id), t("Couldn't copy {name}", nameOf(mapping))))
        notify.success(t('Copied {name} to {profile}', { ...nameOf(mapping), profile: to.name }));
    },
  };
}

export function useProfileActions(mayBeLive: boolean) {
  const t = useT();
  const create = useRecordWrite(writes.createWebhookProfile, OWN_ERRORS);
  // The promise form of the write is used here because attempt needs the rejection to tell success
  // from failure.
  const activate = useRecordWrite(writes.switchWebhookProfile, OWN_ERRORS).mutateAsync;
  const rename = useRecordWrite(writes.renameWebhookProfile, OWN_ERRORS).mutateAsync;
  const remove = useRecordWrite(writes.deleteWebhookProfile, OWN_ERRORS).mutateAsync;

  const switchProfile = ({ id, name }: Pick<ProfileView, 'id' | 'name'>) =>
    attempt(activate(id), t("Couldn't switch to {profile}", { profile: name }));

  return {
    isAdding: create.isPending,
    switchProfile,
    /** In mid-stream it is only added: switching to an empty profile would silence every webhook. */
    newProfile(position: number): Promise<boolean> {
      // The profile is created without a name; this text only words the message of a failed
      // switch. It matches the name in the list when position is the profile's place there.
      const name = t('Profile {n}', { n: position });
      // While a stream may be running, the switch is skipped. Otherwise switchProfile reports its
      // own failure and resolves to false, so the outer attempt speaks for the creation alone: its
      // true means that the profile was added, not that it is active.
      const added = create.mutateAsync({}).then(({ id }) => mayBeLive || switchProfile({ id, name }));
      return attempt(added, t("Couldn't add a profile"));
    },
    // A blank name is sent as null, and the profile then goes by its place in the list again.
    renameProfile: ({ id, name }: ProfileView, typed: string) =>
      attempt(rename({ id, name: typed.trim() || null }), t("Couldn't rename {profile}", { profile: name })),
    async deleteProfile({ id, name: profile }: ProfileView): Promise<void> {
      if (await attempt(remove(id), t("Couldn't delete {profile}", { profile })))
        notify.success(t('Deleted {profile}', { profile }));
    },
  };
}
