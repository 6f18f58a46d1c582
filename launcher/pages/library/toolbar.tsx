/*
 * Shows the library's search field, its row of chips and the provider menu. The current choices
 * come in as props and are not copied into state. A pressed chip goes out through onChip, while
 * search and provider go out through onChange as a patch with one field. Chips and providers are
 * derived from the games on each render.
 */
import type { Ref } from 'react';
import type { ChoiceOption } from '#launcher/kit/fields/chips.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { Chip, Choices, Collection } from './catalogue-view.ts';
import { chipOf, inSection, providersOf, SECTION_CHIPS } from './catalogue-view.ts';
import styles from './library.module.css';

interface Props extends Choices {
  /**
   * Lands on the outer div, whose height useLibraryScroll reads to keep the section it scrolls to
   * clear of the toolbar.
   */
  ref: Ref<HTMLDivElement>;
  games: readonly CatalogGame[];
  collections: Collection[];
  onChip: (chip: Chip) => void;
  onChange: (change: Partial<Choices>) => void;
}

export function Toolbar({ ref, games, collections, chip, search, provider, onChip, onChange }: Props) {
  const t = useT();
  // The counts are needed before the chips are built, because they decide which sections get one.
  const sections = SECTION_CHIPS.map(({ value, label }) => ({
    value,
    label: t(label),
    count: inSection(games, value).length,
  }));
  // Featured comes first, whatever the games are, then the sections, then the collections. A
  // section without games is dropped, except 'all', which stays even at zero. Only the first
  // collection sets afterRule, so the mark falls once, between the two groups.
  const chips: ChoiceOption<Chip>[] = [
    { value: 'featured', label: t('Featured'), icon: <QlIcon name="star" /> },
    ...sections.filter(({ value, count }) => count > 0 || value === 'all'),
    ...collections.map((entry, index) => ({
      value: chipOf(entry),
      label: entry.name,
      afterRule: index === 0,
    })),
  ];
  // When this list is empty the whole menu is left out, and the option for all providers with it.
  const providers = providersOf(games).map((name) => ({ value: name, label: name }));
  return (
    <div ref={ref} className={styles.toolbar}>
      <div className={styles.search}>
        <SearchInput
          label={t('Search games and collections')}
          clearLabel={t('Clear search')}
          value={search}
          onChange={(search) => onChange({ search })}
        />
      </div>
      <Chips label={t('Collections')} options={chips} value={chip} onChange={onChip} />
      {providers.length > 0 && (
        <div className={styles.select}>
          <Select
            label={t('Game provider')}
            align="right"
            options={[{ value: '', label: t('All providers') }, ...providers]}
            value={provider}
            onChange={(provider) => onChange({ provider })}
          />
        </div>
      )}
    </div>
  );
}
