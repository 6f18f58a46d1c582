/*
 * Shows one saved trigger as a list row: a token, a sentence for what sets it off, its action, and
 * buttons to edit, delete or switch it. The sentence is put together from the trigger and the gift
 * list of the trigger's own platform. The row changes nothing itself, and reports presses through
 * its callbacks.
 */
import { useQuery } from '@tanstack/react-query';
import { valueLabel } from '#launcher/data/live.ts';
import { giftOpts } from '#launcher/data/mappings.ts';
import { TriggerToken } from '#launcher/features/pickers/triggers/trigger-token.tsx';
import { IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { isTriggerSupported } from '#shared/rules/trigger-mapping.ts';
import { ActionChip } from './action-chip.tsx';
import styles from './triggers.module.css';

function giftLabel(
  { giftId, unitsPerSpin, minUnitValue, platform }: MuteWheelTrigger,
  gift: string,
  t: Translate,
) {
  // A chosen gift settles the label before minUnitValue is looked at. With unitsPerSpin at 5 the
  // label ends in × 5, and at 1 it is the gift's name alone.
  if (giftId) return unitsPerSpin > 1 ? t('{gift} × {n}', { gift, n: unitsPerSpin }) : gift;
  // The unit follows the trigger's platform, since gift values are counted in a unit set per
  // platform.
  const unit = valueLabel(LIVE_CAPABILITIES[platform].giftValueUnit, t);
  return minUnitValue > 0 ? t('Any gift worth {n}+ {unit}', { n: minUnitValue, unit }) : t('Any gift');
}

/**
 * Every case returns, so there is no default. The gift name is used by the gift case only.
 */
function triggerLabel(trigger: MuteWheelTrigger, giftName: string, t: Translate): string {
  switch (trigger.trigger) {
    case 'gift':
      return giftLabel(trigger, giftName, t);
    case 'like':
      return t('Every {n} likes', { n: trigger.likesRequired });
    case 'follower':
      return t('New follower');
    case 'share':
      return t('Share');
    case 'subscribe':
      return t('New subscriber');
    case 'chat_command':
      return trigger.chatCommand ?? '';
  }
}

interface Props {
  trigger: MuteWheelTrigger;
  onToggle: (enabled: boolean) => void;
  onEdit: () => void;
  onDelete: () => void;
}

export function TriggerRow({ trigger, onToggle, onEdit, onDelete }: Props) {
  const t = useT();
  const tGift = useTGift();
  // Stays undefined until the list has loaded, when the id isn't in it, and when giftId is null.
  // The label then falls back to the plain word for a gift.
  const gift = useQuery(giftOpts.list(trigger.platform)).data?.find(({ id }) => id === trigger.giftId);
  const label = triggerLabel(trigger, gift ? tGift(gift.name) : t('Gift'), t);
  // Conditions that don't hold leave false in the array, and the filter drops them so that join
  // prints no stray words. A cooldown of 8000 reads as 8s, and one of 0 is left out.
  const extras = [
    trigger.cooldownMs > 0 && t('{n}s cooldown', { n: Math.round(trigger.cooldownMs / 1000) }),
    // Other types keep the flag, but the engine ignores it there.
    trigger.trigger === 'chat_command' && trigger.subscribersOnly && t('Subscribers only'),
  ].filter(Boolean);
  return (
    <li className={styles.row} data-enabled={trigger.enabled}>
      <TriggerToken trigger={trigger.trigger} gift={gift} size={36} />
      <div className={styles.words}>
        <b>{label}</b>
        <ActionChip action={trigger.action} />
        {extras.length > 0 && <small>{extras.join(' · ')}</small>}
        {!isTriggerSupported(trigger.trigger, LIVE_CAPABILITIES[trigger.platform]) && (
          <small className={styles.warning}>{t('Not sent by this platform')}</small>
        )}
      </div>
      <IconButton label={t('Edit trigger')} look="ghost" size="small" onClick={onEdit}>
        <PopIcon name="edit" />
      </IconButton>
      <IconButton label={t('Delete trigger')} look="ghost" size="small" onClick={onDelete}>
        <PopIcon name="trash" />
      </IconButton>
      <Toggle label={t('Trigger on')} on={trigger.enabled} onChange={onToggle} />
    </li>
  );
}
