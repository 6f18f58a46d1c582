import { giftMarketFlagUrl } from './flags.ts';
import styles from './region-flag.module.css';

/** A country's flag, as high as the text around it; a blank where there is none. */
export function RegionFlag({ code }: { code: string }) {
  const src = giftMarketFlagUrl(code);
  return src ? (
    <img className={styles.flag} src={src} alt="" draggable={false} />
  ) : (
    <i className={styles.flag} />
  );
}
