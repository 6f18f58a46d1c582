/*
 * Draws one entry with its grip, tags, weight controls and chance, and reports edits by the
 * entry's id. It keeps no copy of the entry: a new weight or switch position goes up through
 * `onUpdate` and returns as a new `entry`. Name, odds and rest come ready from the list, because
 * they depend on more than this entry. The row is memoized, so a change to one entry need not
 * redraw the others.
 */
import { memo } from 'react';
import { CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { GripGlyph } from '#launcher/kit/icons/game-icons.tsx';
import type { SortHandlers } from '#launcher/kit/lists/use-sortable.ts';
import { sortableRow } from '#launcher/kit/lists/use-sortable.ts';
import { useMsLeft } from '#launcher/kit/running-clock.ts';
import { useT } from '#launcher/kit/text.ts';
import { LUCKY_ENTRY_BOUNDS } from '#shared/lucky/bounds.ts';
import { localOdds } from '#shared/lucky/odds.ts';
import type { LuckyEntry } from '#shared/lucky/records.ts';
import { formatClock } from '#shared/text.ts';
import { RowActions } from '../row-actions.tsx';
import styles from './entry-row.module.css';

/**
 * Limited to the two fields the row itself can change; everything else goes through `onEdit` and a
 * form.
 */
export type EntryPatch = Partial<Pick<LuckyEntry, 'enabled' | 'weight'>>;

interface Props {
  entry: LuckyEntry;
  name: string;
  isUnavailable: boolean;
  isHarsh: boolean;
  /**
   * Undefined when the entry isn't resting, in which case `RestingTag` draws nothing.
   */
  restingUntil: number | undefined;
  /** Its chance as the stream shows it, and as a fraction. None for an entry that can't win. */
  oddsLabel: string | undefined;
  fraction: number | undefined;
  /**
   * Spread on the grip button alone, so dragging the weight slider doesn't start a reorder.
   */
  grip: SortHandlers;
  onUpdate: (id: string, patch: EntryPatch) => void;
  onRemove: (id: string) => void;
  onEdit: (entry: LuckyEntry) => void;
}

/**
 * A component of its own, so the clock's updates redraw this tag and not the whole row.
 */
function RestingTag({ until }: { until: number | undefined }) {
  const t = useT();
  const left = useMsLeft(until);
  if (left === null) return null;
  const time = formatClock(left);
  return (
    <span title={t('Harsh events rest for 10 minutes after they play. Back in {time}.', { time })}>
      <CommandTag>{t('Resting {time}', { time })}</CommandTag>
    </span>
  );
}

/**
 * `memo` compares props one by one with `Object.is`. It helps only as long as the parent passes
 * callbacks with a stable identity and leaves unchanged entries as the same objects.
 */
export const EntryRow = memo(function EntryRow(props: Props) {
  const { entry, name, isUnavailable, isHarsh, restingUntil, oddsLabel, fraction, grip } = props;
  const { onUpdate, onRemove, onEdit } = props;
  const t = useT();
  const format = useNumberFormat();
  const { id, enabled } = entry;
  const { min, max } = LUCKY_ENTRY_BOUNDS.weight;
  // One set of props for both the slider and the number box, so their range and value can't drift
  // apart.
  const weight = {
    min,
    max,
    value: entry.weight,
    onChange: (value: number) => onUpdate(id, { weight: value }),
  };
  // Undefined means the entry is no candidate, which differs from a very small chance. Otherwise
  // the percentage is rounded to one decimal: 1/3 gives 333.33, then 333, then 33.3.
  const chance =
    fraction === undefined
      ? t('Never picked')
      : t('{percent}% chance', { percent: format(Math.round(fraction * 1000) / 10) });
  // `|| undefined` removes the attribute when the row is on. React would write false as the text
  // "false", and a style that tests for the attribute's presence would still match.
  return (
    <li className={styles.row} data-off={!enabled || isUnavailable || undefined} {...sortableRow(id)}>
      <button
        type="button"
        className={styles.grip}
        aria-label={t('Reorder {name}', { name })}
        title={t('Drag to reorder')}
        {...grip}
      >
        <GripGlyph />
      </button>
      <div className={styles.head}>
        <strong className="ellipsis" title={name}>
          {name}
        </strong>
        <RowActions
          name={name}
          enabled={enabled}
          remove={{ label: t('Remove {name}', { name }), title: t('Remove'), onClick: () => onRemove(id) }}
          onEdit={() => onEdit(entry)}
          onSwitch={(on) => onUpdate(id, { enabled: on })}
        />
      </div>
      <div className={styles.tags}>
        {entry.type === 'challenge' && <CommandTag>{t('Challenge')}</CommandTag>}
        {isHarsh && <CommandTag warns>{t('Harsh')}</CommandTag>}
        <RestingTag until={restingUntil} />
        {isUnavailable && <CommandTag warns>{t('Event no longer available')}</CommandTag>}
      </div>
      <div className={styles.weight}>
        <Range label={t('Weight for {name}', { name })} {...weight} />
        <NumberInput label={t('Weight value for {name}', { name })} {...weight} />
        <span className={styles.odds} title={chance}>
          {oddsLabel ? localOdds(oddsLabel, t) : '—'}
        </span>
      </div>
    </li>
  );
});
