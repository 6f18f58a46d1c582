/*
 * Gathers the page's queries into one object that its views and actions share. Webhooks, settings
 * and profiles decide whether the page is loading, failed or ready, while gifts and sounds may
 * stay undefined without holding it up. The webhooks are narrowed in steps, first to the active
 * platform and then to the active profile. Profile counts are taken after the first step, so they
 * include profiles that aren't active.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { useLiveCapabilities } from '#launcher/data/live-capabilities.ts';
import { giftOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { useWebhookMappings, useWebhookProfiles, useWebhookSettings } from '#launcher/data/webhooks.ts';
import {
  DEFAULT_WEBHOOK_PROFILE_ID,
  platformOf,
  profileOf,
  WEBHOOK_TRIGGERS,
} from '#shared/rules/effects.ts';
import { isTriggerSupported } from '#shared/rules/trigger-mapping.ts';
import { profileViews, sampleGiftOf } from './rows.ts';

export type PageState = 'loading' | 'error' | 'ready';
export type PageData = ReturnType<typeof usePageData>;

export function usePageData() {
  const platform = useActivePlatform();
  const capabilities = useLiveCapabilities();
  const webhooks = useWebhookMappings();
  const settings = useWebhookSettings();
  const profiles = useWebhookProfiles();
  // The page neither waits for these two nor fails with them.
  const catalogue = useQuery(giftOpts.list(platform));
  const library = useQuery(mediaOpts.userAudio);
  const gifts = catalogue.data;
  // Filters and sorts the catalogue again only when the query delivers another one.
  const sampleGift = useMemo(() => sampleGiftOf(gifts), [gifts]);

  const reads = [webhooks, settings, profiles];
  // Goes by data and not by status: a read that fails while refreshing still has its earlier data,
  // so the page stays ready.
  const missing = reads.filter(({ data }) => data === undefined);
  // A read that is tried again forgets its error, but not that it had one.
  const failed = missing.find(({ errorUpdateCount }) => errorUpdateCount > 0);
  // A failure outweighs reads that are merely late: with settings failed and profiles on their way
  // the page shows the error.
  const state: PageState = failed ? 'error' : missing.length > 0 ? 'loading' : 'ready';

  // These fallbacks let the page render before its data is there; state tells whether they are in
  // use.
  const all = webhooks.data ?? [];
  const activeProfileId = profiles.data?.activeProfileId ?? DEFAULT_WEBHOOK_PROFILE_ID;
  const onPlatform = all.filter((mapping) => platformOf(mapping) === platform);

  return {
    state,
    failure: {
      error: failed?.error ?? undefined,
      retrying: reads.some(({ isFetching }) => isFetching),
      onRetry(): void {
        // A retry repeats all three main reads, but gifts and sounds only if they failed
        // themselves.
        const alsoFailed = [catalogue, library].filter(({ isError }) => isError);
        for (const { refetch } of [...reads, ...alsoFailed]) void refetch();
      },
    },
    platform,
    /** The triggers that the platform can report. */
    triggers: WEBHOOK_TRIGGERS.filter((trigger) => isTriggerSupported(trigger, capabilities)),
    social: capabilities.follow || capabilities.share,
    enabled: settings.data?.enabled ?? false,
    /** Of every platform and profile. */
    all,
    /** Without those whose trigger only a newer version knows. */
    visible: onPlatform.filter(
      (mapping) => WEBHOOK_TRIGGERS.includes(mapping.trigger) && profileOf(mapping) === activeProfileId,
    ),
    activeProfileId,
    profiles: profileViews(profiles.data?.profiles ?? [], activeProfileId, onPlatform),
    gifts,
    sampleGift,
    sounds: library.data,
  };
}
