import { useActivityCollector } from '#launcher/features/activity/collector.ts';
import { LiveActivityPanel } from '#launcher/features/activity/live-activity-panel.tsx';
import styles from '../picker-samples.module.css';

const timeFormat = new Intl.DateTimeFormat('en', { timeStyle: 'medium' });

/** The plain list of a running session. The kit's page stands in for the shell, and so collects by itself. */
export default function Activity() {
  useActivityCollector();
  return (
    <div className={styles.page}>
      <p>Entries appear while a session is live.</p>
      <LiveActivityPanel visible timeFormat={timeFormat} />
    </div>
  );
}
