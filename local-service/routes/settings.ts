/*
 * Builds two signed-in routes for each entry of one table: a GET that returns the stored pairs of
 * that family, and a PUT that writes a single pair. The table supplies the path, the place within
 * the account's settings and the keys a write may name, so a new entry there brings its own
 * routes.
 */
import { z } from 'zod';
import { refuse } from '../errors.ts';
import { signedIn } from './route.ts';

/** The keys that may be written. */
const FAMILIES = {
  'soundboard-settings': ['enabled'],
  'jumpscare-settings': ['enabled'],
  'webhook-settings': ['enabled'],
  'overlay-settings': ['enabled', 'follower_alert_enabled'],
  'tts-settings': [
    'enabled',
    'voice',
    'language',
    'min_message_length',
    'volume',
    'allowed_users',
    'fan_club_min_level',
    'allow_moderators',
    'user_cooldown_ms',
    'max_comment_length',
    'block_letter_spam',
    'block_mentions',
    'blocked_words',
    'random_mode',
    'playback_gap_ms',
    'require_prefix',
    'command_prefix',
  ],
  'sound-overlap-settings': [
    'mode',
    'bouncer_max',
    'bouncer_overflow',
    'priority_default',
    'priority_overlap',
    'cooldown_ms',
    'cooldown_scope',
  ],
} as const;

export type SettingsFamily = keyof typeof FAMILIES;

export const settingRoutes = Object.entries(FAMILIES).flatMap(([name, keys]) => {
  const family = name as SettingsFamily;
  return [
    signedIn(`GET /${family}`, null, ({ account }) => ({ settings: account.settings[family] ?? {} })),
    signedIn(
      `PUT /${family}`,
      z.object({ key: z.string(), value: z.string() }),
      ({ service, account, body: { key, value } }) => {
        // Only the key is checked here: 'volume' passes for tts-settings and is refused for
        // sound-overlap-settings. The value may be any string, so switches and numbers are kept as
        // text.
        if (!keys.some((known) => known === key)) refuse('VALIDATION_ERROR', `There is no setting "${key}".`);
        // Spreading a family that was never written adds nothing, so the first write needs no
        // special case.
        const settings = { ...account.settings[family], [key]: value };
        account.settings[family] = settings;
        service.store.changed();
        return { settings };
      },
    ),
  ];
});
