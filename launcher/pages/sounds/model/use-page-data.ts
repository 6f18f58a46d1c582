/*
 * Loads what the sounds page needs and shapes it for the active platform. The component suspends
 * until the queries have data, so the code after them works with complete lists. From those it
 * builds a memoised catalog for lookups, a map with a usage line for each sound, and the two rule
 * lists with their on/off settings. The display mode is requested with the rest, but its result is
 * not returned.
 */
import { useSuspenseQueries } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useActivePlatform } from '#launcher/data/live.ts';
import { useLiveCapabilities } from '#launcher/data/live-capabilities.ts';
import { giftOpts } from '#launcher/data/mappings.ts';
import { mediaOpts } from '#launcher/data/media.ts';
import { jumpscareOpts, soundboardOpts } from '#launcher/data/sounds.ts';
import { useStreamSoundUses } from '#launcher/data/stream-sound-uses.ts';
import { usesOf } from '#launcher/features/pickers/sounds/sound-uses.ts';
import { useT } from '#launcher/kit/text.ts';
import { forPlatform } from './rules.ts';
import { usageText, useUsageSource } from './usage.ts';

/**
 * If two items share an id, the later one wins.
 */
const byId = <T extends { id: string }>(list: readonly T[]): ReadonlyMap<string, T> =>
  new Map(list.map((item) => [item.id, item]));

/** The gifts and sounds that rules refer to. It keeps its identity, so that rows can be memoised on it. */
export type Catalog = SoundsPageData['catalog'];
/**
 * Derived from the hook's return value, so a change there reaches every user of this type and of
 * Catalog.
 */
export type SoundsPageData = ReturnType<typeof useSoundsPageData>;

export function useSoundsPageData() {
  const t = useT();
  const platform = useActivePlatform();
  const caps = useLiveCapabilities();
  // In one hook, or each request would wait for the one before.
  const [{ data: gifts }, { data: sounds }, soundSettings, soundRules, scareSettings, scareList] =
    useSuspenseQueries({
      queries: [
        giftOpts.list(platform),
        mediaOpts.userAudio,
        soundboardOpts.settings,
        soundboardOpts.mappings,
        jumpscareOpts.settings,
        jumpscareOpts.mappings,
        jumpscareOpts.displayMode,
      ],
    });
  // Only the source is taken, not the flags for late or failed lists, so a usage line can grow as
  // more lists arrive.
  const { source } = useUsageSource();
  const streamUsesOf = useStreamSoundUses().usesOf;

  const catalog = useMemo(() => {
    const soundMap = byId(sounds);
    // Takes anything with an audioUploadId, so drafts and stored rules both fit. The result is
    // undefined when the sound is not in the list.
    const soundOf = ({ audioUploadId }: { audioUploadId: string | null }) =>
      soundMap.get(audioUploadId ?? '');
    return { platform, caps, gifts, giftMap: byId(gifts), sounds, soundOf };
  }, [platform, caps, gifts, sounds]);
  // A listed sound that nothing uses is present with null, whereas an unknown id is missing from
  // the map.
  const usage: ReadonlyMap<string, string | null> = useMemo(
    () => new Map(sounds.map(({ id }) => [id, usageText({ ...usesOf(id, source), ...streamUsesOf(id) }, t)])),
    [sounds, source, streamUsesOf, t],
  );

  // The mappings are filtered afresh on each render, so unlike the catalog these arrays do not
  // keep their identity.
  return {
    catalog,
    /** What uses each sound, in one line. */
    usage,
    soundboard: { enabled: soundSettings.data.enabled, mappings: forPlatform(soundRules.data, platform) },
    jumpscares: {
      enabled: scareSettings.data.enabled,
      mappings: forPlatform(scareList.data.mappings, platform),
    },
  };
}
