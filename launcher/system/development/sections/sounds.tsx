/*
 * Shows the sound library and two pickers, which differ in their title and in whether they pass a
 * group.
 */
import styles from '../showcase.module.css';
import { SoundLibrarySample, SoundPickerSample } from '../sounds/samples.tsx';

export default function Sounds() {
  return (
    <div className={styles.page}>
      <SoundLibrarySample />
      <SoundPickerSample title="One of them" group="sound" />
      <SoundPickerSample title="One, or none at a second press" />
    </div>
  );
}
