/*
 * Shows the removed gifts in the classic modal, one line for each item, with its price, what it
 * sets off and why it is gone. The items and the words for each mapping come from the caller, and
 * both the modal and the button at the end call the same `onClose`.
 */
import { Button } from '#launcher/kit/button.tsx';
import { ClassicModal } from '#launcher/kit/sheet/modal.tsx';
import { useT, useTGift } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import styles from './classic-gift-removal.module.css';
import type { GiftNoticeItem } from './use-gift-notice.ts';

interface Props {
  items: readonly GiftNoticeItem[];
  describeMapping: (mappingId: string) => string | null;
  onClose: () => void;
}

export function ClassicGiftRemoval({ items, describeMapping, onClose }: Props) {
  const t = useT();
  const tGift = useTGift();
  return (
    <ClassicModal title={t('Gifts removed from your country')} onClose={onClose}>
      <p>
        {t(
          'TikTok no longer offers these gifts in your country. Your mappings were kept and work again if the gift comes back.',
        )}
      </p>
      <ul className={styles.list}>
        {items.map(({ mappingId, name, imageUrl, coinValue, reason }) => {
          // Null or an empty text leaves out the arrow, so the line ends with the coin value.
          const drives = describeMapping(mappingId);
          // Every reason other than `campaign_ended` is worded as a removal by TikTok.
          const hasEnded = reason === 'campaign_ended';
          return (
            <li key={mappingId}>
              {imageUrl ? <img src={imageUrl} alt="" width={28} height={28} /> : <i />}
              <span>
                {tGift(name)} · {coinValue}
                {drives && ` → ${drives}`}
              </span>
              <em className={cx(hasEnded && styles.ended)}>
                {hasEnded ? t('Campaign ended') : t('Removed by TikTok')}
              </em>
            </li>
          );
        })}
      </ul>
      <Button look="primary" className={styles.done} onClick={onClose}>
        {t('Got it')}
      </Button>
    </ClassicModal>
  );
}
