import styles from '../showcase.module.css';
import { DialogSamples } from '../stream-link/dialog-samples.tsx';
import { GuideSamples } from '../stream-link/guide-samples.tsx';

/** How a link reaches a streaming program, and what is asked before changes are lost. */
export default function LinksAndDialogs() {
  return (
    <div className={styles.page}>
      <GuideSamples />
      <DialogSamples />
    </div>
  );
}
