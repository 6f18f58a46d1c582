/*
 * Renders two of the numbered TTS rule steps: who can be read, and how long a viewer waits between
 * reads. Both steps show what `settings` holds and keep no state of their own; an edit goes to
 * `onChange` as a patch with just the field that changed. The audience step also asks the active
 * platform and the LIVE capabilities which choices to offer.
 */
import { useActivePlatform } from '#launcher/data/live.ts';
import { useLiveCapabilities } from '#launcher/data/live-capabilities.ts';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Checkbox } from '#launcher/kit/fields/switch.tsx';
import { rich } from '#launcher/kit/rich-text.tsx';
import { useT } from '#launcher/kit/text.ts';
import { TTS_FAN_CLUB_MAX_LEVEL } from '#shared/tts/audience.ts';
import type { SettingsProps } from '../model/use-tts-model.ts';
import { cooldownSeconds } from '../model/use-tts-model.ts';
import type { Audience } from '../model/who-copy.ts';
import { whoCopy } from '../model/who-copy.ts';
import styles from './rules.module.css';
import { Step } from './step.tsx';

/**
 * Filtering keeps this order, so it is also the order of the segments on screen.
 */
const AUDIENCES: readonly Audience[] = ['all', 'followers', 'fan_club', 'subscribers'];

export function AudienceStep({ settings, onChange }: SettingsProps) {
  const t = useT();
  const platform = useActivePlatform();
  const { fanClub, moderators } = useLiveCapabilities();
  const { allowedUsers, allowModerators } = settings;
  // Other platforms may report new followers, but only TikTok's chat says whether its sender is one.
  const offered = { all: true, followers: platform === 'tiktok', fan_club: fanClub, subscribers: true };
  // The saved audience stays listed even where it isn't offered, so the control can still show its
  // value. With 'fan_club' saved and `fanClub` false the segment is there, and goes once another
  // audience is picked.
  const options = AUDIENCES.filter((audience) => offered[audience] || audience === allowedUsers).map(
    (audience) => ({ value: audience, label: whoCopy(t, audience, platform).label }),
  );
  const { meaning } = whoCopy(t, allowedUsers, platform);

  const always = t('Always-read viewers');
  // A `title` holds only plain text, so `t` fills in the name there; the visible sentence leaves
  // `{always}` for `rich` to replace with an element.
  const hint = (
    <p title={`${meaning} ${t('{always} skip this.', { always })}`}>
      <span>{meaning}</span>{' '}
      <span className={styles.exempt}>{rich(t('{always} skip this.'), { always: <em>{always}</em> })}</span>
    </p>
  );
  const choice = (
    <>
      <Segmented
        label={t('Who can trigger TTS')}
        size="small"
        options={options}
        value={allowedUsers}
        onChange={(audience) => onChange({ allowedUsers: audience })}
      />
      {allowedUsers === 'fan_club' && (
        <Stepper
          size="small"
          commitOnLeave
          label={t('Lowest fan club level')}
          lessLabel={t('Lower fan club level')}
          moreLabel={t('Higher fan club level')}
          suffix={t('level and up')}
          min={1}
          max={TTS_FAN_CLUB_MAX_LEVEL}
          value={settings.fanClubMinLevel}
          onChange={(fanClubMinLevel) => onChange({ fanClubMinLevel })}
          onEmpty={() => onChange({ fanClubMinLevel: 1 })}
        />
      )}
    </>
  );
  // The moderator box also shows when the capability is missing but the setting is on, so that it
  // can still be turned off.
  return (
    <Step
      number={4}
      title={t('Who can be read')}
      note={settings.enabled && t('Checked when LIVE')}
      hint={hint}
      below={choice}
    >
      {(moderators || allowModerators) && (
        <span
          title={t(
            "Your moderators are read even if they don't match who can be read. Spam rules still apply.",
          )}
        >
          <Checkbox on={allowModerators} onChange={(on) => onChange({ allowModerators: on })}>
            {t('Always read moderators')}
          </Checkbox>
        </span>
      )}
    </Step>
  );
}

/**
 * The setting is in milliseconds and the stepper in seconds: 30 is saved as 30000. Emptying the
 * box saves 0, which also switches the hint to its "Off" text.
 */
export function CooldownStep({ settings, onChange }: SettingsProps) {
  const t = useT();
  const count = cooldownSeconds(settings);
  const hint = count
    ? t('Each viewer is read at most once every {count} sec', { count })
    : t('Off · a viewer can be read back to back');
  return (
    <Step number={5} title={t('One at a time per viewer')} hint={hint}>
      <Stepper
        size="small"
        commitOnLeave
        label={t('User cooldown (seconds)')}
        lessLabel={t('Shorter cooldown')}
        moreLabel={t('Longer cooldown')}
        suffix={t('sec')}
        min={0}
        value={count}
        onChange={(seconds) => onChange({ userCooldownMs: seconds * 1000 })}
        onEmpty={() => onChange({ userCooldownMs: 0 })}
      />
    </Step>
  );
}
