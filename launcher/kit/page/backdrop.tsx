import styles from './backdrop.module.css';

/** A picture's colours, blurred behind the top of a positioned and isolated page. */
export const Backdrop = ({ src }: { src: string }) => (
  <img key={src} className={styles.backdrop} src={src} alt="" draggable={false} />
);
