/*
 * Offers live platforms as a row of toggle buttons. The caller owns the chosen value: a click only
 * reports the platform through onChange, and the pressed look follows the value prop.
 */
import { platformLabel } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import styles from './platforms.module.css';

/**
 * One entry is below the two that the picker needs, so it stays hidden unless a caller passes a
 * longer list.
 */
const OFFERED_PLATFORMS: readonly LivePlatform[] = ['tiktok'];

interface Props {
  value: LivePlatform;
  onChange: (platform: LivePlatform) => void;
  /**
   * Set on the fieldset, which disables the buttons inside it together.
   */
  disabled?: boolean;
  platforms?: readonly LivePlatform[];
}

/** Renders nothing while there is no choice. */
export function LivePlatformPicker({ value, onChange, disabled, platforms = OFFERED_PLATFORMS }: Props) {
  const t = useT();
  if (platforms.length < 2) return null;
  return (
    <fieldset className={styles.group} disabled={disabled}>
      <legend>{t('Platform')}</legend>
      <div className={styles.platforms}>
        {platforms.map((platform) => (
          <Button
            key={platform}
            look={platform === value ? 'primary' : 'secondary'}
            aria-pressed={platform === value}
            onClick={() => onChange(platform)}
          >
            {platformLabel(platform)}
          </Button>
        ))}
      </div>
    </fieldset>
  );
}
