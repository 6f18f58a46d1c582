/*
 * Declares the channels of spoken messages: one request per setting, requests for the overrides of
 * single users, a preview, and the playback traffic. Settings are read together but written one by
 * one, so a form with several changes needs several requests. Playback runs the other way: play
 * and stop are pushes to the windows, and a playback issue comes back as a notice, which gets no
 * answer. The preview returns its audio within its own answer instead of through the play push.
 */
import { z } from 'zod';
import type { IpcResult } from '../result.ts';
import type { TtsUserOverride } from '../rules/effects.ts';
import type { TtsAudience } from '../tts/audience.ts';
import type { TtsPlaybackIssue, TtsPlayMessage } from '../tts/generation.ts';
import type { TtsSettings } from '../tts/settings.ts';
import type { New } from './records.ts';
import { changeOf, recordOf } from './records.ts';
import { answers, notice, push, request, unchecked } from './row.ts';

/**
 * The answer of most setters, which tells success but not the value that is now in force.
 */
const done = answers<IpcResult<{ success: true }>>();
/**
 * Creating and updating both give an override back.
 */
const override = answers<IpcResult<TtsUserOverride>>();
/**
 * The const assertion keeps this a tuple of one element. As a plain array its length would be lost
 * from the type, and with it the number of arguments of each method that uses it.
 */
const text = [z.string()] as const;
/**
 * No bounds are set, so -5 and 0.5 both pass, while NaN and the text '5' fail.
 */
const number = [z.number()] as const;
/**
 * Strictly a boolean: neither 1 nor 'true' is converted.
 */
const onOff = [z.boolean()] as const;

/**
 * Two setters differ from the rest. The allowed users come with a second number that may be null
 * or left undefined, and the blocked words answer with a list of words beside the success.
 */
export const ttsRows = {
  GET_TTS_SETTINGS: request('tts:get-settings', 'getTtsSettings', [], answers<IpcResult<TtsSettings>>()),
  SET_TTS_ENABLED: request('tts:set-enabled', 'setTtsEnabled', onOff, done),
  SET_TTS_VOICE: request('tts:set-voice', 'setTtsVoice', text, done),
  SET_TTS_LANGUAGE: request('tts:set-language', 'setTtsLanguage', text, done),
  SET_TTS_MIN_MESSAGE_LENGTH: request('tts:set-min-message-length', 'setTtsMinMessageLength', number, done),
  SET_TTS_VOLUME: request('tts:set-volume', 'setTtsVolume', number, done),
  SET_TTS_ALLOWED_USERS: request(
    'tts:set-allowed-users',
    'setTtsAllowedUsers',
    [unchecked<TtsAudience['allowedUsers']>(), z.number().nullish()],
    done,
  ),
  SET_TTS_USER_COOLDOWN: request('tts:set-user-cooldown', 'setTtsUserCooldown', number, done),
  SET_TTS_MAX_COMMENT_LENGTH: request('tts:set-max-comment-length', 'setTtsMaxCommentLength', number, done),
  SET_TTS_BLOCK_LETTER_SPAM: request('tts:set-block-letter-spam', 'setTtsBlockLetterSpam', onOff, done),
  SET_TTS_ALLOW_MODERATORS: request('tts:set-allow-moderators', 'setTtsAllowModerators', onOff, done),
  SET_TTS_BLOCK_MENTIONS: request('tts:set-block-mentions', 'setTtsBlockMentions', onOff, done),
  SET_TTS_BLOCKED_WORDS: request(
    'tts:set-blocked-words',
    'setTtsBlockedWords',
    [unchecked<string[]>()],
    answers<IpcResult<{ success: true; words: string[] }>>(),
  ),
  SET_TTS_RANDOM_MODE: request('tts:set-random-mode', 'setTtsRandomMode', onOff, done),
  SET_TTS_PLAYBACK_GAP: request('tts:set-playback-gap', 'setTtsPlaybackGap', number, done),
  SET_TTS_REQUIRE_PREFIX: request('tts:set-require-prefix', 'setTtsRequirePrefix', onOff, done),
  SET_TTS_COMMAND_PREFIX: request('tts:set-command-prefix', 'setTtsCommandPrefix', text, done),
  GET_TTS_USER_OVERRIDES: request(
    'tts:get-user-overrides',
    'getTtsUserOverrides',
    [],
    answers<IpcResult<TtsUserOverride[]>>(),
  ),
  CREATE_TTS_USER_OVERRIDE: request(
    'tts:create-user-override',
    'createTtsUserOverride',
    [recordOf<New<TtsUserOverride>>()],
    override,
  ),
  UPDATE_TTS_USER_OVERRIDE: request(
    'tts:update-user-override',
    'updateTtsUserOverride',
    [changeOf<TtsUserOverride>()],
    override,
  ),
  DELETE_TTS_USER_OVERRIDE: request('tts:delete-user-override', 'deleteTtsUserOverride', text, done),
  TTS_PREVIEW: request(
    'tts:preview',
    'previewTts',
    [z.object({ text: z.string(), voice: z.string() })],
    answers<IpcResult<{ audioBase64: string }>>(),
  ),
  TTS_PLAY: push('tts:play', 'onTtsPlay', 'main-or-all', answers<TtsPlayMessage>()),
  /** Nothing that was sent before is spoken any more. */
  TTS_STOP: push('tts:stop', 'onTtsStop', 'main-or-all', answers<undefined>()),
  TTS_PLAYBACK_ISSUE: notice('tts:playback-issue', 'reportTtsPlaybackIssue', [unchecked<TtsPlaybackIssue>()]),
};
