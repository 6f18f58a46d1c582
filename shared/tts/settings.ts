import type { TtsAudience } from './audience.ts';
import { clampFanClubLevel, ttsAudienceFromStored } from './audience.ts';
import { parseBlockedWords, serializeBlockedWords } from './blocked-words.ts';
import { leadingNumber, leadingWholeNumber } from './stored-numbers.ts';
import { DEFAULT_TTS_VOICE_ID } from './voices.ts';

export type TtsSettings = TtsAudience & {
  enabled: boolean;
  voice: string;
  language: string;
  /** Lengths count UTF-16 code units. */
  minMessageLength: number;
  maxCommentLength: number;
  /** From 0 to 1. */
  volume: number;
  /** The streamer's moderators are read, whoever else is. */
  allowModerators: boolean;
  /** 0: a viewer may follow on themselves at once. */
  userCooldownMs: number;
  blockLetterSpam: boolean;
  blockMentions: boolean;
  blockedWords: string[];
  /** Every message in another voice. */
  randomMode: boolean;
  playbackGapMs: number;
  requirePrefix: boolean;
  commandPrefix: string;
};

/** Until the streamer's own are known, nothing is read aloud. */
export const INITIAL_TTS_SETTINGS: TtsSettings = {
  enabled: false,
  voice: DEFAULT_TTS_VOICE_ID,
  language: 'en',
  minMessageLength: 2,
  maxCommentLength: 280,
  volume: 0.8,
  allowedUsers: 'all',
  fanClubMinLevel: 1,
  allowModerators: false,
  userCooldownMs: 5000,
  blockLetterSpam: false,
  blockMentions: false,
  blockedWords: [],
  randomMode: false,
  playbackGapMs: 1000,
  requirePrefix: false,
  commandPrefix: '!',
};

/** Where the service keeps each setting. The audience takes two keys, which belong together: `ttsAudienceWrites`. */
export const TTS_SETTING_KEYS = {
  enabled: 'enabled',
  voice: 'voice',
  language: 'language',
  minMessageLength: 'min_message_length',
  maxCommentLength: 'max_comment_length',
  volume: 'volume',
  allowModerators: 'allow_moderators',
  userCooldownMs: 'user_cooldown_ms',
  blockLetterSpam: 'block_letter_spam',
  blockMentions: 'block_mentions',
  blockedWords: 'blocked_words',
  randomMode: 'random_mode',
  playbackGapMs: 'playback_gap_ms',
  requirePrefix: 'require_prefix',
  commandPrefix: 'command_prefix',
} as const satisfies Partial<Record<keyof TtsSettings, string>>;

const atLeast = (least: number, value: number): number => Math.max(least, Math.round(value));

/** In UTF-16 code units. */
export const MAX_PREFIX_LENGTH = 3;

function cleanPrefix(prefix: string): string | null {
  const trimmed = prefix.trim();
  return trimmed.length >= 1 && trimmed.length <= MAX_PREFIX_LENGTH && !/\s/.test(trimmed) ? trimmed : null;
}

/** The settings after a change; what can't be used is brought within its bounds, or stays as it was. */
export function changeTtsSettings(settings: TtsSettings, change: Partial<TtsSettings>): TtsSettings {
  const next = { ...settings, ...change };
  return {
    ...next,
    minMessageLength: atLeast(0, next.minMessageLength),
    maxCommentLength: atLeast(1, next.maxCommentLength),
    volume: Math.min(1, Math.max(0, next.volume)),
    fanClubMinLevel: clampFanClubLevel(next.fanClubMinLevel),
    userCooldownMs: atLeast(0, next.userCooldownMs),
    playbackGapMs: atLeast(0, next.playbackGapMs),
    blockedWords: change.blockedWords
      ? parseBlockedWords(serializeBlockedWords(change.blockedWords))
      : settings.blockedWords,
    commandPrefix: cleanPrefix(next.commandPrefix) ?? settings.commandPrefix,
  };
}

/** What the service holds, text by key. A stored 0 is a choice, not a missing value. */
export function parseTtsSettings(stored: Readonly<Record<string, string | undefined>>): TtsSettings {
  const initial = INITIAL_TTS_SETTINGS;
  const textOf = (name: keyof typeof TTS_SETTING_KEYS) => stored[TTS_SETTING_KEYS[name]];
  const isOn = (name: keyof typeof TTS_SETTING_KEYS) => textOf(name) === 'true';
  return changeTtsSettings(initial, {
    ...ttsAudienceFromStored(stored.allowed_users, stored.fan_club_min_level),
    enabled: textOf('enabled') !== 'false',
    voice: textOf('voice') || initial.voice,
    language: textOf('language') || initial.language,
    minMessageLength: leadingWholeNumber(textOf('minMessageLength')) ?? initial.minMessageLength,
    // A longest message of nothing would be no choice.
    maxCommentLength: leadingWholeNumber(textOf('maxCommentLength')) || initial.maxCommentLength,
    volume: leadingNumber(textOf('volume')) ?? initial.volume,
    allowModerators: isOn('allowModerators'),
    userCooldownMs: leadingWholeNumber(textOf('userCooldownMs')) ?? initial.userCooldownMs,
    blockLetterSpam: isOn('blockLetterSpam'),
    blockMentions: isOn('blockMentions'),
    blockedWords: parseBlockedWords(textOf('blockedWords') ?? ''),
    randomMode: isOn('randomMode'),
    playbackGapMs: leadingWholeNumber(textOf('playbackGapMs')) ?? initial.playbackGapMs,
    requirePrefix: isOn('requirePrefix'),
    commandPrefix: textOf('commandPrefix') || initial.commandPrefix,
  });
}
