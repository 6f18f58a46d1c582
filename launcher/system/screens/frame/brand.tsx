import { QsMark } from '#launcher/kit/icons/product-mark.tsx';
import styles from './brand.module.css';

export const QsBrand = ({ version }: { version: string | null }) => (
  <div className={styles.brand}>
    <QsMark />
    <strong>Kelvori</strong>
    {version && <small>{version}</small>}
  </div>
);
