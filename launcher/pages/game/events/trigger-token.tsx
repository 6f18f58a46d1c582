/*
 * Shows a gift's own picture when there is one that loads, and a fixed icon in all other cases.
 * The whole token is hidden from screen readers, so the text beside it has to name the trigger.
 */
import { useState } from 'react';
import type { QlIconName } from '#launcher/kit/icons/launcher-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { cx } from '#shared/cx.ts';
import type { Gift } from '#shared/games/catalogue.ts';
import type { TriggerType } from '#shared/rules/trigger-mapping.ts';
import styles from './trigger-token.module.css';

const TRIGGER_GLYPHS: Record<TriggerType, QlIconName> = {
  gift: 'gift',
  like: 'heart',
  follower: 'userplus',
  share: 'share',
  chat_command: 'chat',
  subscribe: 'star',
};

interface Props {
  trigger: TriggerType;
  gift?: Pick<Gift, 'iconUrl'>;
  /** In pixels. */
  size?: number;
}

/** What viewers do, as a small round picture. */
export function TriggerToken({ trigger, gift, size }: Props) {
  // The address that failed, not a flag: when the gift changes, its new picture gets a try of its
  // own.
  const [failedUrl, setFailedUrl] = useState<string>();
  // Other triggers ignore `gift`, even when one is passed.
  const iconUrl = trigger === 'gift' ? gift?.iconUrl : undefined;
  return (
    <span
      className={cx(styles.token, trigger !== 'gift' && styles.social)}
      style={size ? { width: size, height: size } : undefined}
      aria-hidden
    >
      {iconUrl && iconUrl !== failedUrl ? (
        <img src={iconUrl} alt="" draggable={false} loading="lazy" onError={() => setFailedUrl(iconUrl)} />
      ) : (
        <QlIcon name={TRIGGER_GLYPHS[trigger]} size={18} />
      )}
    </span>
  );
}
