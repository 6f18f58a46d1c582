import { useRef, useState } from 'react';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { QuietSheet, SheetBody, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { OverlayGroupId } from '#shared/stream-overlays/catalog.ts';
import { OVERLAY_CATALOG, OVERLAY_GROUPS, POPULAR_TYPES } from '#shared/stream-overlays/catalog.ts';
import type { StreamOverlayType } from '#shared/stream-overlays/types.ts';
import { textKey } from '#shared/text-key.ts';
import type { SampleGifts } from '../preview/samples.ts';
import styles from './picker.module.css';
import { TypeCard } from './type-card.tsx';

type Filter = OverlayGroupId | 'all';

const GROUPS = OVERLAY_GROUPS.map((group) => ({
  ...group,
  entries: OVERLAY_CATALOG.filter(({ meta }) => meta.group === group.id),
}));

const FEATURED = {
  id: 'featured',
  name: textKey('Featured'),
  entries: POPULAR_TYPES.flatMap((type) => OVERLAY_CATALOG.filter(({ id }) => id === type)),
};

/** Under "All" a featured type stands only once. */
function sectionsOf(filter: Filter) {
  if (filter !== 'all') return GROUPS.filter(({ id }) => id === filter);
  const rest = GROUPS.map((group) => ({
    ...group,
    entries: group.entries.filter((entry) => !FEATURED.entries.includes(entry)),
  }));
  return [FEATURED, ...rest].filter(({ entries }) => entries.length > 0);
}

interface Props {
  gifts: SampleGifts;
  disabled: boolean;
  onPick: (type: StreamOverlayType) => void;
  onClose: () => void;
}

export function TypePicker({ gifts, disabled, onPick, onClose }: Props) {
  const t = useT();
  const firstCard = useRef<HTMLButtonElement>(null);
  const [filter, setFilter] = useState<Filter>('all');
  const sections = sectionsOf(filter);
  const shown = sections.flatMap(({ entries }) => entries);

  return (
    <QuietSheet size="xl" className={styles.sheet} onEscape={onClose} initialFocus={firstCard}>
      <SheetHeader
        title={t('Add an overlay')}
        lede={t(
          'Each one gets its own link. Everything counts this stream and starts over when you go LIVE.',
        )}
        onClose={onClose}
      />
      <div className={styles.filters}>
        <Chips<Filter>
          label={t('Category')}
          value={filter}
          onChange={setFilter}
          options={[
            { value: 'all', label: t('All'), count: OVERLAY_CATALOG.length },
            ...GROUPS.map(({ id, name, entries }) => ({
              value: id,
              label: t(name),
              count: entries.length,
              icon: <i className={styles.mark} data-group={id} />,
            })),
          ]}
        />
      </div>
      <SheetBody className={styles.body}>
        {sections.map(({ id, name, entries }) => (
          <section key={id} data-group={id}>
            <h3>
              {id !== FEATURED.id && <i className={styles.mark} />}
              {t(name)}
            </h3>
            <div className={styles.cards}>
              {entries.map((entry) => (
                <TypeCard
                  key={entry.id}
                  ref={entry === shown[0] ? firstCard : undefined}
                  entry={entry}
                  gifts={gifts}
                  featured={id === FEATURED.id}
                  offset={shown.indexOf(entry) + 1}
                  disabled={disabled}
                  onPick={() => onPick(entry.id)}
                />
              ))}
            </div>
          </section>
        ))}
      </SheetBody>
    </QuietSheet>
  );
}
