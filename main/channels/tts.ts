/*
 * Answers the text-to-speech channels: settings, overrides for single users, a preview and reports
 * of stuck playback. A changed setting goes to the live session first and from there to the
 * service, so a failed save is reported while the session keeps the new value. Reading the
 * settings asks the service, but answers with what the session holds. Overrides don't pass through
 * the session settings; they are read from and written to the service under their own path.
 */
import type { HandlersOf } from '#shared/channels/table.ts';
import type { ttsRows } from '#shared/channels/tts.ts';
import type { Log } from '#shared/log.ts';
import type { IpcResult } from '#shared/result.ts';
import { fail, ok } from '#shared/result.ts';
import type { TtsUserOverride } from '#shared/rules/effects.ts';
import { ttsAudienceFromStored, ttsAudienceWrites } from '#shared/tts/audience.ts';
import { serializeBlockedWords } from '#shared/tts/blocked-words.ts';
import { TTS_PLAYBACK_ISSUE_REASONS } from '#shared/tts/generation.ts';
import type { TtsSettings } from '#shared/tts/settings.ts';
import { TTS_SETTING_KEYS } from '#shared/tts/settings.ts';
import type { EffectSettings } from '../live/go-live/effect-settings.ts';
import type { LiveLists } from '../live/go-live/live-lists.ts';
import type { LiveManager } from '../live/live-manager.ts';
import { createRuleFamily } from '../service/rule-family.ts';
import type { ServiceClient } from '../service/service-client.ts';
import type { SaveResult } from '../service/settings-group.ts';
import { member } from '../service/with-members.ts';
import type { GenerateTts } from '../tts/generate-tts.ts';

const OVERRIDES = '/api/tts-user-overrides';
const MAX_ISSUE_DETAIL = 300;

type Setting = keyof typeof TTS_SETTING_KEYS;

interface Operations {
  service: Pick<ServiceClient, 'get' | 'post' | 'patch' | 'put' | 'del'>;
  manager: Pick<LiveManager, 'ttsSettings' | 'changeTtsSettings'>;
  effectSettings: Pick<EffectSettings, 'tts'>;
  lists: Pick<LiveLists, 'alwaysRead'>;
  generateTts: GenerateTts;
  log: Log;
}

/**
 * A failure goes through unchanged, with its code; a success is reduced to the bare confirmation.
 */
const done = (saved: SaveResult): IpcResult<{ success: true }> => (saved.ok ? ok({ success: true }) : saved);
/**
 * `Number.isFinite` converts nothing, so the text "12" gives null just as NaN does, while 12.6
 * gives 13.
 */
const wholeOrNull = (value: unknown) => (Number.isFinite(value) ? Math.round(value as number) : null);

export function ttsChannels({
  service,
  manager,
  effectSettings: { tts },
  lists,
  generateTts,
  log,
}: Operations): HandlersOf<typeof ttsRows> {
  const overrides = createRuleFamily<TtsUserOverride>({
    service,
    path: OVERRIDES,
    member: 'override',
    changed: lists.alwaysRead.refresh,
  });

  /** Applies from the next message on. The value is stored as the live session has normalised it. */
  function change<S extends Setting>(setting: S, value: TtsSettings[S]): Promise<SaveResult> {
    // Has to come before the read below. With the two swapped, `held` would be the previous value,
    // and that one would be stored.
    manager.changeTtsSettings({ [setting]: value });
    const held = manager.ttsSettings[setting];
    // `String` alone would join a list with bare commas, so lists take their own form. Other
    // values become plain text: 0 is stored as "0", and a volume of 1.5, held as 1, as "1".
    const text = Array.isArray(held) ? serializeBlockedWords(held) : String(held);
    return tts.write({ key: TTS_SETTING_KEYS[setting], value: text });
  }
  // For settings that need neither a log entry nor a check of their own; the type parameter ties
  // the value to the setting.
  const setter =
    <S extends Setting>(setting: S) =>
    async (value: TtsSettings[S]) =>
      done(await change(setting, value));

  return {
    async GET_TTS_SETTINGS() {
      const stored = await tts.read();
      // `stored` decides only between success and failure. The data is the session's, which can be
      // ahead of the service after a save that failed.
      return stored.ok ? ok(manager.ttsSettings) : stored;
    },
    async SET_TTS_ENABLED(value) {
      const saved = await change('enabled', value);
      if (!saved.ok) log('warn', "TTS: couldn't save the Enable switch", { value, code: saved.code });
      return done(saved);
    },
    SET_TTS_VOICE: setter('voice'),
    SET_TTS_LANGUAGE: setter('language'),
    SET_TTS_MIN_MESSAGE_LENGTH: setter('minMessageLength'),
    SET_TTS_VOLUME: setter('volume'),
    // Audience and fan club level belong together and are changed in one go. A fan club is built
    // from `followers` with a level, 1 if none was sent; for other audiences the sent level is
    // ignored and 0 is used.
    async SET_TTS_ALLOWED_USERS(allowedUsers, level) {
      const audience =
        allowedUsers === 'fan_club'
          ? ttsAudienceFromStored('followers', level ?? 1)
          : ttsAudienceFromStored(allowedUsers, 0);
      manager.changeTtsSettings(audience);
      // The writes are derived from `audience` itself, not read back from the session as in
      // `change`, and go out in a single call.
      const saved = await tts.write(...ttsAudienceWrites(audience));
      if (!saved.ok) log('warn', "TTS: couldn't save who can be read", { key: saved.key, code: saved.code });
      return done(saved);
    },
    SET_TTS_USER_COOLDOWN: setter('userCooldownMs'),
    SET_TTS_MAX_COMMENT_LENGTH: setter('maxCommentLength'),
    SET_TTS_BLOCK_LETTER_SPAM: setter('blockLetterSpam'),
    SET_TTS_ALLOW_MODERATORS: setter('allowModerators'),
    SET_TTS_BLOCK_MENTIONS: setter('blockMentions'),
    async SET_TTS_BLOCKED_WORDS(sent: unknown) {
      // Anything but a list counts as an empty one and so clears the words; entries that aren't
      // text are dropped.
      const words = Array.isArray(sent) ? sent.filter((word) => typeof word === 'string') : [];
      const saved = await change('blockedWords', words);
      // Returns the words as the session holds them, so the caller can show the result: "Free
      // Coins", "free coins" and 7 come back as just "free coins".
      return saved.ok ? ok({ success: true, words: manager.ttsSettings.blockedWords }) : saved;
    },
    SET_TTS_RANDOM_MODE: setter('randomMode'),
    SET_TTS_PLAYBACK_GAP: setter('playbackGapMs'),
    SET_TTS_REQUIRE_PREFIX: setter('requirePrefix'),
    SET_TTS_COMMAND_PREFIX: setter('commandPrefix'),

    GET_TTS_USER_OVERRIDES: async () =>
      member('overrides', await service.get<{ overrides: TtsUserOverride[] }>(OVERRIDES)),
    CREATE_TTS_USER_OVERRIDE: overrides.create,
    UPDATE_TTS_USER_OVERRIDE: overrides.update,
    DELETE_TTS_USER_OVERRIDE: overrides.delete,

    // Speaks the given text with the given voice; no setting is read or changed here.
    async TTS_PREVIEW({ text, voice }) {
      const speech = await generateTts(text, voice);
      return speech.ok ? ok({ audioBase64: speech.base64 }) : fail('TTS_ERROR', speech.error);
    },
    TTS_PLAYBACK_ISSUE(issue: unknown) {
      // `typeof null` is "object" too, hence the second test; without it the destructuring below
      // would throw.
      if (typeof issue !== 'object' || issue === null) return;
      const { reason, positionMs, queued, detail } = issue as Record<string, unknown>;
      // Only known reasons, whole numbers and a shortened detail reach the log. A detail that
      // isn't text leaves its key out altogether, since spreading `false` adds nothing.
      log('warn', 'TTS: playback stuck, skipped clip', {
        reason: TTS_PLAYBACK_ISSUE_REASONS.find((known) => known === reason) ?? 'unknown',
        positionMs: wholeOrNull(positionMs),
        queued: wholeOrNull(queued),
        ...(typeof detail === 'string' && { detail: detail.slice(0, MAX_ISSUE_DETAIL) }),
      });
    },
  };
}
