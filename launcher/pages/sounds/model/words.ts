/*
 * Turns rules, durations, playback positions and picture addresses into the short texts the page
 * shows. The functions translate with the plain t at the moment they are called, so a text is only
 * as current as the render that asked for it. Optional parts are joined through dotted, which lets
 * callers pass a condition in place of a text.
 */
import { coinRangeName } from '#launcher/features/rules/coin-range.ts';
import { formatTenths } from '#launcher/kit/format.ts';
import { t, tGift } from '#launcher/kit/text.ts';
import { MINUTE_MS } from '#shared/clock.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import { platformOf } from '#shared/rules/effects.ts';
import { formatClock } from '#shared/text.ts';
import { textKey } from '#shared/text-key.ts';
import type { Cause, GiftMap } from './rules.ts';
import { giftOf, rangeOf } from './rules.ts';

// Whoever shows these words follows the language with `useT`.

const HOUR_MS = 60 * MINUTE_MS;

/**
 * Built once when the module loads, so these hold text keys; translating here would fix the
 * language of that moment.
 */
export const TRIGGER_LABELS = {
  gift: textKey('Gift'),
  follower: textKey('Follow'),
  share: textKey('Share'),
  like: textKey('Likes'),
  chat_command: textKey('Chat word'),
};

export function mappingName(rule: Cause, gifts: GiftMap): string {
  switch (rule.trigger) {
    case 'gift': {
      // Three outcomes: a gift in the catalogue gives its name, an id that is not found gives
      // "Unavailable", and no id means any gift.
      const gift = giftOf(rule, gifts);
      if (gift) return tGift(gift.name);
      return rule.giftId ? t('Unavailable') : t('Any gift');
    }
    case 'gift_value':
      return coinRangeName(rangeOf(rule), platformOf(rule));
    case 'follower':
      return t('New follower');
    case 'share':
      return t('Stream share');
    case 'like':
      return t('Every {count} likes', { count: rule.likesRequired });
    case 'chat_command':
      return rule.chatCommand ? t('Chat “{command}”', { command: rule.chatCommand }) : t('Chat word');
  }
}

export const unitWord = (platform: LivePlatform): string =>
  platform === 'youtube' ? t('Jewels') : t('coins');

export const secondsText = (ms: number): string => formatTenths(ms / 1000);
export const durationText = (ms: number): string => t('{seconds} s', { seconds: secondsText(ms) });
export const percentOf = (volume: number): number => Math.round(volume * 100);

export function waitText(ms: number): string {
  // The largest unit that divides the wait evenly is used: 7200000 ms reads as 2 h, 5400000 as 90
  // min and 90000 as 90 s. Zero also divides evenly, so the check for ms > 0 keeps it from reading
  // as 0 h.
  if (ms > 0 && ms % HOUR_MS === 0) return t('{n} h', { n: ms / HOUR_MS });
  if (ms > 0 && ms % MINUTE_MS === 0) return t('{n} min', { n: ms / MINUTE_MS });
  return t('{n} s', { n: ms % 1000 === 0 ? ms / 1000 : secondsText(ms) });
}

/**
 * Drops false, null and empty parts, so no stray dot appears. With nothing left the result is an
 * empty string.
 */
export const dotted = (...parts: (string | false | null)[]): string => parts.filter(Boolean).join(' · ');

/** A rule's second line, with its wait when it has one. */
export const withWait = (text: string, cooldownMs: number): string =>
  dotted(text, cooldownMs > 0 && `${t('waits')} ${waitText(cooldownMs)}`);

/**
 * Fractions are cut before the change to milliseconds: 12.7 seconds becomes 12000.
 */
const clockText = (seconds: number): string => formatClock(Math.floor(seconds) * 1000);

export const playingText = (at: number, dur: number): string =>
  dotted(t('Playing'), dur > 0 && t('{at} of {dur}', { at: clockText(at), dur: clockText(dur) }));

export const previewLabel = (name: string, isPlaying: boolean): string =>
  isPlaying ? t('Stop {name}', { name }) : t('Preview {name}', { name });

export function pictureName(url: string | null): string | null {
  // Takes the last path segment without query or hash: "pics/big%20cat.png?v=2" leaves
  // "big%20cat.png", decoded below to "big cat.png". An address ending in a slash yields no name.
  const name = url?.split(/[?#]/)[0]?.split('/').at(-1);
  if (!name) return null;
  try {
    return decodeURIComponent(name);
  } catch {
    // A malformed percent sequence makes the decoder throw, and the raw name is still readable.
    return name;
  }
}

/** Names that the service made up say nothing to the streamer. */
export function shownPictureName(url: string | null): string | null {
  const name = pictureName(url);
  // Only the start is tested: eight hex digits, a dash, four more and a dash, as in
  // "12ab34cd-00ff-".
  return name && /^[\da-f]{8}-[\da-f]{4}-/i.test(name) ? null : name;
}
