import { ConfigSample, FieldSamples, NumberSamples } from '../commands/forms.tsx';
import { ListSamples } from '../commands/lists.tsx';
import styles from '../picker-samples.module.css';

/** The practice game with the most commands, and one for each control. */
const GAME_ID = 'game-infinite-pizza';

/** Commands and their parameters, with the service's catalogue. */
export default function Commands() {
  return (
    <div className={styles.page}>
      <ListSamples gameId={GAME_ID} />
      <ConfigSample gameId={GAME_ID} />
      <ConfigSample gameId={GAME_ID} collapsible />
      <FieldSamples gameId={GAME_ID} />
      <NumberSamples />
    </div>
  );
}
