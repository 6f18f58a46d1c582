import { useT } from '#launcher/kit/text.ts';
import type { ChromeUpdateView } from '../notices/update-view.ts';
import { UpdateMark } from '../update-ring.tsx';
import { useUpdateLabel } from '../updates/update-label.ts';
import styles from './top-bar.module.css';

interface Props {
  update: ChromeUpdateView;
  onPress: () => void;
}

/** The update while the strip under the bar doesn't show it. */
export function UpdateChip({ update, onPress }: Props) {
  const t = useT();
  const label = useUpdateLabel(update);
  const tooltip =
    update.kind === 'ready' ? t('Restart to update to v{version}', { version: update.version }) : label;
  return (
    <button
      type="button"
      className={styles.chip}
      data-kind={update.kind}
      aria-label={label}
      title={tooltip}
      onClick={onPress}
    >
      <UpdateMark update={update} />
      <span>
        {label}
        {/* Keeps room for three digits. */}
        {update.kind === 'downloading' && (
          <span aria-hidden>{t('Updating {percent}%', { percent: 100 })}</span>
        )}
      </span>
    </button>
  );
}
