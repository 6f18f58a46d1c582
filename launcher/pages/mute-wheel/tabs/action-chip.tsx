/*
 * Renders an action's translated name as a chip, with the raw action in data-action for styling.
 */
import { useT } from '#launcher/kit/text.ts';
import type { MuteWheelAction } from '#shared/mute-wheel/config.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './triggers.module.css';

/**
 * Has a key for every action, because the chip looks its name up without a fallback.
 */
const ACTION_NAMES = {
  mute: textKey('Mute spin'),
  demute: textKey('Demute spin'),
  unmute: textKey('Full unmute'),
};

export function ActionChip({ action }: { action: MuteWheelAction }) {
  const t = useT();
  return (
    <span className={styles.action} data-action={action}>
      {t(ACTION_NAMES[action])}
    </span>
  );
}
