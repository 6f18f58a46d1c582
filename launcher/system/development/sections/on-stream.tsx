import { ColorSamples } from '../on-stream/color-samples.tsx';
import { FontSamples } from '../on-stream/font-samples.tsx';
import { ThemeSamples } from '../on-stream/theme-samples.tsx';
import styles from '../showcase.module.css';

/** Themes, colours and fonts of what viewers see. The second theme picker has a settings column's width. */
export default function OnStream() {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <ThemeSamples />
      </div>
      <div className={styles.column}>
        <ThemeSamples />
        <ColorSamples />
      </div>
      <div className={styles.column}>
        <FontSamples />
      </div>
    </div>
  );
}
