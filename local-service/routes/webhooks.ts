/*
 * Serves the webhooks of a signed-in account and the profiles that group them. The default profile
 * has no record in webhookProfiles: it is put together from a fixed id and a name kept on the
 * account, so routes that take an id treat it apart. The active profile is an id in the account's
 * settings. Handlers change the account in place and then call store.changed().
 */
import { randomUUID } from 'node:crypto';
import type { WebhookProfile } from '#shared/rules/effects.ts';
import { DEFAULT_WEBHOOK_PROFILE_ID } from '#shared/rules/effects.ts';
import type { StoredAccount } from '../accounts.ts';
import { notFound, refuse } from '../errors.ts';
import { changed } from '../merge.ts';
import { completeWebhook } from '../rules.ts';
import { crud } from './crud.ts';
import { signedIn } from './route.ts';
import {
  activeProfileSchema,
  profileCreateSchema,
  profileUpdateSchema,
  webhookCreateSchema,
  webhookUpdateSchema,
} from './rule-schemas.ts';

const defaultProfile = (account: StoredAccount): WebhookProfile => ({
  id: DEFAULT_WEBHOOK_PROFILE_ID,
  name: account.defaultWebhookProfileName ?? null,
  isDefault: true,
});

/**
 * An account that never chose a profile counts as using the default one.
 */
const activeProfileOf = ({ settings }: StoredAccount) =>
  settings['webhook-settings']?.activeProfile ?? DEFAULT_WEBHOOK_PROFILE_ID;

/**
 * The spread keeps the other webhook settings, such as enabled, when the id is replaced.
 */
function setActiveProfile(account: StoredAccount, id: string): void {
  account.settings['webhook-settings'] = { ...account.settings['webhook-settings'], activeProfile: id };
}

/**
 * Searches the stored profiles only, and turns a miss into notFound, so callers can use the result
 * without a check.
 */
const profileOf = (account: StoredAccount, id: string | undefined) =>
  account.webhookProfiles.find((profile) => profile.id === id) ?? notFound('This profile');

export const webhookRoutes = [
  ...crud('/webhook-mappings', {
    names: ['mappings', 'mapping'],
    create: webhookCreateSchema,
    update: webhookUpdateSchema,
    records: ({ account }) => account.webhooks,
    make(input, { account }) {
      // A webhook may go without a profile, but an id that is given has to belong to this account.
      if (input.profileId) profileOf(account, input.profileId);
      // enabled comes after the input, so a new webhook starts switched on whatever the request
      // says.
      return completeWebhook({ ...input, enabled: true });
    },
    change(stored, input, { account }) {
      if (input.profileId) profileOf(account, input.profileId);
      return changed(stored, input);
    },
  }),

  signedIn('GET /webhook-profiles', null, ({ account }) => ({
    profiles: [
      defaultProfile(account),
      ...account.webhookProfiles.map((profile) => ({ ...profile, isDefault: false })),
    ],
    activeProfileId: activeProfileOf(account),
  })),
  signedIn('POST /webhook-profiles', profileCreateSchema, ({ service, account, body }) => {
    const profile = { id: randomUUID(), name: body.name ?? null };
    account.webhookProfiles.push(profile);
    service.store.changed();
    return { profile: { ...profile, isDefault: false } };
  }),
  signedIn('PATCH /webhook-profiles/:id', profileUpdateSchema, ({ service, account, params, body }) => {
    // Handled before the lookup, because the default profile has no stored record to rename.
    if (params.id === DEFAULT_WEBHOOK_PROFILE_ID) {
      account.defaultWebhookProfileName = body.name;
      service.store.changed();
      return { profile: defaultProfile(account) };
    }
    const profile = profileOf(account, params.id);
    profile.name = body.name ?? null;
    service.store.changed();
    return { profile: { ...profile, isDefault: false } };
  }),
  signedIn('DELETE /webhook-profiles/:id', null, ({ service, account, params }) => {
    if (params.id === DEFAULT_WEBHOOK_PROFILE_ID)
      refuse('FORBIDDEN', "The default profile can't be deleted.");
    const profile = profileOf(account, params.id);
    account.webhookProfiles = account.webhookProfiles.filter((other) => other !== profile);
    // The webhooks of a deleted profile go with it; none are moved to the default one.
    account.webhooks = account.webhooks.filter((webhook) => webhook.profileId !== profile.id);
    // Without this the settings would still point to a profile that no longer exists.
    if (activeProfileOf(account) === profile.id) setActiveProfile(account, DEFAULT_WEBHOOK_PROFILE_ID);
    service.store.changed();
  }),
  signedIn('PUT /webhook-profiles/active', activeProfileSchema, ({ service, account, body }) => {
    // Null or an empty id selects the default profile.
    const activeProfileId = body.profileId
      ? profileOf(account, body.profileId).id
      : DEFAULT_WEBHOOK_PROFILE_ID;
    setActiveProfile(account, activeProfileId);
    service.store.changed();
    return { activeProfileId };
  }),
];
