/*
 * Gathers the tiles for the stream's extra features into one list, each with a name, an icon, a
 * line of detail and a way to open it. The main hook reads every feature's settings and lists, and
 * `page` and `switched` shape them into entries. Settings reads poll only after a failure, while
 * the lists that feed the counts are plain queries. A tile gets its switch once its setting has
 * been read, and flipping it goes through that feature's own save hook.
 */
import type { QueryKey, UseMutationResult, UseQueryOptions, UseQueryResult } from '@tanstack/react-query';
import { useQuery } from '@tanstack/react-query';
import type { PlainPageKind } from '#launcher/data/app-view.ts';
import { useActivePlatform } from '#launcher/data/live.ts';
import { muteWheelOpts, useSetMuteWheelEnabled } from '#launcher/data/mute-wheel.ts';
import { ttsKeys } from '#launcher/data/query-keys.ts';
import { useRecordWrite } from '#launcher/data/saving/record-write.ts';
import {
  jumpscareOpts,
  soundboardOpts,
  useSetJumpscareEnabled,
  useSetSoundboardEnabled,
} from '#launcher/data/sounds.ts';
import { useStreamOverlays } from '#launcher/data/stream-overlays.ts';
import { ttsOpts, useSetTtsEnabled } from '#launcher/data/tts.ts';
import { setWebhooksEnabled } from '#launcher/data/webhook-writes.ts';
import { useWebhookMappings, webhookOpts } from '#launcher/data/webhooks.ts';
import { useLuckyHomeKeys } from '#launcher/features/lucky/use-home-keys.ts';
import type { Drawing } from '#launcher/kit/icons/drawing.tsx';
import { chat, ghost, layers, muteWheel, sound, webhook } from '#launcher/kit/icons/shapes.ts';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';

/**
 * Ten seconds between tries of a settings read that has failed.
 */
const RETRY_MS = 10_000;

export interface StreamExtraKey {
  id: string;
  name: string;
  icon: Drawing;
  /** A count, a voice or a loading state; may be empty. */
  detail: string;
  /**
   * Absent for a tile without a setting, and while the setting hasn't been read.
   */
  toggle?: { on: boolean; busy: boolean; flip: () => void };
  open: () => void;
}

export interface ExtraLinks {
  onNavigate: (page: PlainPageKind) => void;
  onOpenLucky: (kind: LuckyKind) => void;
  onOpenMuteWheel: () => void;
}

/** The page stays open for hours, so a failed read is tried again by itself. */
const useSettings = <T, K extends QueryKey>(options: UseQueryOptions<T, Error, T, K>) =>
  useQuery({ ...options, refetchInterval: ({ state }) => state.status === 'error' && RETRY_MS });

/** The voice table is large, and the first screen doesn't wait for it. */
const useVoiceLabel = (voiceId: string | undefined) =>
  useQuery({
    queryKey: ttsKeys.voiceLabel(voiceId),
    async queryFn() {
      // Importing here keeps the table out of the code that loads first.
      const { DEFAULT_TTS_VOICE_ID, findVoiceById } = await import('#shared/tts/voices.ts');
      // `||` also sends an empty id to the default voice. An unknown id gives null, because a
      // query function must not resolve to undefined.
      return findVoiceById(voiceId || DEFAULT_TTS_VOICE_ID)?.label ?? null;
    },
  }).data;

/** A count that isn't known is left out. */
const counted = (list: readonly unknown[] | undefined, words: (count: number) => string) =>
  list ? words(list.length) : '';

export function useExtraKeys({ onNavigate, onOpenLucky, onOpenMuteWheel }: ExtraLinks): StreamExtraKey[] {
  const t = useT();
  const platform = useActivePlatform();
  const sounds = useQuery(soundboardOpts.mappings).data;
  const scares = useQuery(jumpscareOpts.mappings).data?.mappings;
  const overlays = useStreamOverlays().data?.overlays;
  const webhooks = useWebhookMappings().data;
  const speech = useSettings(ttsOpts.settings);
  const wheel = useSettings(muteWheelOpts.record);
  // Until the settings arrive the id is undefined and the default voice is looked up. That label
  // doesn't show, since `switched` ignores its detail without data.
  const voice = useVoiceLabel(speech.data?.voice);
  // Only triggers that can fire on the active platform count: of five triggers with one disabled
  // and one for another platform, the tile says 3. Undefined until the record arrives, which
  // leaves the count out.
  const triggers = wheel.data?.config.triggers.filter(
    (trigger) => trigger.enabled && trigger.platform === platform,
  );

  // The page's id is also the tile's id, which serves as its React key, so it has to stay unique
  // in the list below.
  const page = (id: PlainPageKind, icon: Drawing, name: string) => ({
    id,
    icon,
    name,
    open: () => onNavigate(id),
  });
  /** No switch without its setting: it would say "Off" of an effect that is on. */
  function switched(
    { data, errorUpdateCount }: UseQueryResult<{ enabled: boolean }>,
    save: Pick<UseMutationResult<unknown, Error, boolean>, 'isPending'> & { mutate: (on: boolean) => void },
    detail: string,
  ) {
    // `errorUpdateCount` doesn't go back to zero when a retry starts, so the tile keeps saying
    // "Unavailable" instead of flipping to "Loading…" every ten seconds.
    if (!data) return { detail: errorUpdateCount ? t('Unavailable') : t('Loading…') };
    // `flip` saves the opposite of the value last read. `busy` disables the switch while a save is
    // pending, so a second flip can't be based on the old value.
    return {
      detail,
      toggle: { on: data.enabled, busy: save.isPending, flip: () => save.mutate(!data.enabled) },
    };
  }

  // Several entries call hooks right here, so the order of the calls is the order of the list.
  // Making such an entry conditional would break React's rule that hooks run in the same order on
  // each render.
  return [
    {
      ...page('soundboard', sound, t('Soundboard')),
      ...switched(
        useSettings(soundboardOpts.settings),
        useSetSoundboardEnabled(),
        counted(sounds, (count) => tCount(count, '{count} sound', '{count} sounds')),
      ),
    },
    {
      ...page('jumpscare', ghost, t('Jumpscares')),
      ...switched(
        useSettings(jumpscareOpts.settings),
        useSetJumpscareEnabled(),
        counted(scares, (count) => tCount(count, '{count} jumpscare', '{count} jumpscares')),
      ),
    },
    {
      ...page('overlays', layers, t('Overlays')),
      detail: counted(overlays, (count) => tCount(count, '{count} overlay', '{count} overlays')),
    },
    {
      ...page('tts', chat, t('Text to speech')),
      ...switched(speech, useSetTtsEnabled(), voice ? t(voice) : ''),
    },
    {
      ...page('webhooks', webhook, t('Webhooks')),
      ...switched(
        useSettings(webhookOpts.settings),
        useRecordWrite(setWebhooksEnabled),
        counted(webhooks, (count) => tCount(count, '{count} webhook', '{count} webhooks')),
      ),
    },
    ...useLuckyHomeKeys(onOpenLucky),
    {
      id: 'mute-wheel',
      icon: muteWheel,
      name: t('Mute Wheel'),
      open: onOpenMuteWheel,
      ...switched(
        wheel,
        useSetMuteWheelEnabled(),
        counted(triggers, (count) => tCount(count, '{count} trigger', '{count} triggers')),
      ),
    },
  ];
}
