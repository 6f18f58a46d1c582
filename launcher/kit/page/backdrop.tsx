import { BlurredArt } from '../art/blurred-art.tsx';
import styles from './backdrop.module.css';

/** A picture's colours behind a whole positioned and isolated page. */
export const Backdrop = ({ src }: { src: string }) => <BlurredArt src={src} className={styles.backdrop} />;
