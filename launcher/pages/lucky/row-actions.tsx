import { IconButton } from '#launcher/kit/button.tsx';
import { Toggle } from '#launcher/kit/fields/switch.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT } from '#launcher/kit/text.ts';
import styles from './lucky.module.css';

interface Props {
  name: string;
  enabled: boolean;
  /** Its removal is under way. */
  isLeaving?: boolean;
  remove: { label: string; title: string; onClick: () => void };
  onEdit: () => void;
  onSwitch: (on: boolean) => void;
}

/** The end of an event's or a trigger's row. */
export function RowActions({ name, enabled, isLeaving, remove, onEdit, onSwitch }: Props) {
  const t = useT();
  return (
    <div className={styles.rowActions}>
      <IconButton
        label={t('Edit {name}', { name })}
        title={t('Edit')}
        look="ghost"
        size="small"
        disabled={isLeaving}
        onClick={onEdit}
      >
        <PopIcon name="edit" />
      </IconButton>
      {/* The next row moves under the pointer, so a double click would remove two. */}
      <IconButton
        {...remove}
        look="ghost"
        size="small"
        // It keeps the focus that the question gives back.
        aria-disabled={isLeaving}
        onClick={singlePress(() => isLeaving || remove.onClick())}
      >
        <PopIcon name="trash" />
      </IconButton>
      <span title={enabled ? t('Disable') : t('Enable')}>
        <Toggle
          label={enabled ? t('Disable {name}', { name }) : t('Enable {name}', { name })}
          on={enabled}
          disabled={isLeaving}
          onChange={onSwitch}
        />
      </span>
    </div>
  );
}
