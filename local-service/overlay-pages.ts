/*
 * Builds what a stream page is told, from the stored account and from whatever was posted for its
 * stream. A stream overlay gets its style, a state and its translated words; the mute wheel gets
 * its style, the posted frame and that frame's age. Both results are put together anew on each
 * call, and the stored records stay as they are.
 */
import { isRecord } from '#shared/is-record.ts';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import { overlayTexts } from '#shared/stream-overlays/on-stream-text.ts';
import { STREAM_OVERLAY_REGISTRY } from '#shared/stream-overlays/registry.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import type { StoredOverlay } from './records.ts';
import type { StreamSource } from './stream-states.ts';
import { streamWords } from './stream-words.ts';
import type { StreamState } from './streams.ts';

type Style = StoredOverlay['style'];

/** For `toPath` and `toUrl`. */
export function withSoundAddress(style: Style, convert: (address: string) => string): Style {
  const { sound } = style;
  return isRecord(sound) ? { ...style, sound: { ...sound, url: convert(String(sound.url)) } } : style;
}

function initialState<T extends StreamOverlayType>(type: T, config: unknown) {
  const definition = STREAM_OVERLAY_REGISTRY[type];
  return definition.initialState(definition.sanitizeDefaultConfig(config), true);
}

export function overlayStreamState(
  { service, account, link }: StreamSource,
  posted: StreamState,
): StreamState {
  const overlay = account.streamOverlays.find(({ id }) => id === link.target);
  // The link's target may not be among the account's overlays; the page then gets an empty state
  // instead of an error.
  if (!overlay) return {};
  const { type, style, enabled, defaultConfig } = overlay;
  const { language: locale } = account;
  const { t } = streamWords(locale);
  // Until a record has been posted, the stored configuration supplies the state.
  const state = isRecord(posted.state) ? posted.state : initialState(type, defaultConfig);
  return {
    type,
    style: withSoundAddress(style, service.toUrl),
    state: enabled ? state : { ...state, visible: false },
    locale,
    words: locale && Object.fromEntries(overlayTexts(type).map((text) => [text, t(text)])),
  };
}

export function muteWheelStreamState({ service, account }: StreamSource, { frame, postedAt }: StreamState) {
  // Posted at 1000 and asked for at 1750 gives an age of 750; without a numeric time the age is 0.
  const ageMs = typeof postedAt === 'number' ? service.clock.now() - postedAt : 0;
  return {
    style: account.muteWheel?.config.style,
    frame: (frame as MuteWheelLiveFrame | undefined) ?? null,
    ageMs,
  };
}
