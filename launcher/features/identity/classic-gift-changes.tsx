/*
 * Shows the classic modal for a changed gift list, with one list for gifts that came back and one
 * for gifts that left. It keeps no state: closing the modal and pressing the button both just call
 * onClose.
 */
import { Button } from '#launcher/kit/button.tsx';
import { ClassicModal } from '#launcher/kit/sheet/modal.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { GiftChange } from '#shared/account/account.ts';
import styles from './classic.module.css';

/**
 * An empty list renders nothing, heading included. The explicit comparison matters: it gives
 * false, which React skips, while a bare length of 0 would be printed.
 */
const ChangeList = ({
  title,
  gifts,
  isBack,
}: {
  title: string;
  gifts: readonly GiftChange[];
  /**
   * Becomes the data-back attribute for the styles; left out, the attribute is absent.
   */
  isBack?: boolean;
}) =>
  gifts.length > 0 && (
    <section className={styles.changes} data-back={isBack}>
      <h3>{title}</h3>
      <ul>
        {gifts.map(({ platformGiftId, imageUrl, name, coinValue }) => (
          <li key={platformGiftId}>
            {imageUrl ? <img src={imageUrl} alt="" /> : <i />}
            <span className="ellipsis">{name}</span>
            {coinValue}
          </li>
        ))}
      </ul>
    </section>
  );

interface Props {
  added: readonly GiftChange[];
  removed: readonly GiftChange[];
  onClose: () => void;
}

export function ClassicGiftCatalogChange({ added, removed, onClose }: Props) {
  const t = useT();
  return (
    <ClassicModal title={t('Your gift list changed')} onClose={onClose}>
      <div className={styles.form}>
        <p>{t('TikTok changed some of the gifts you map in your country. Your mappings were kept.')}</p>
        <ChangeList title={t('Newly available')} gifts={added} isBack />
        <ChangeList title={t('No longer available')} gifts={removed} />
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      </div>
    </ClassicModal>
  );
}
