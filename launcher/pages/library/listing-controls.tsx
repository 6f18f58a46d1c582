/*
 * Renders the sort menu and the switch that hides games already in the library. It keeps no state:
 * each control reports a whole new Listing, copied from the current prop with one field replaced,
 * so the parent has to store it and pass it back.
 */
import { Select } from '#launcher/kit/fields/select.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import type { Sort } from './catalogue-view.ts';
import styles from './library.module.css';

export interface Listing {
  sort: Sort;
  hideLibrary: boolean;
}
export const FIRST_LISTING: Listing = { sort: 'featured', hideLibrary: false };

/**
 * The options are built per call because the first label goes through t; the two alphabetical
 * labels are left untranslated.
 */
const sortOptions = (t: Translate): { value: Sort; label: string }[] => [
  { value: 'featured', label: t('New first') },
  { value: 'az', label: 'A–Z' },
  { value: 'za', label: 'Z–A' },
];

export function ListingControls({
  listing,
  onChange,
}: {
  listing: Listing;
  onChange: (next: Listing) => void;
}) {
  const t = useT();
  return (
    <>
      <div className={styles.select}>
        <Select
          label={t('Sort')}
          align="right"
          options={sortOptions(t)}
          value={listing.sort}
          onChange={(sort) => onChange({ ...listing, sort })}
        />
      </div>
      <Switch
        label={t('Hide games in library')}
        on={listing.hideLibrary}
        onChange={(hideLibrary) => onChange({ ...listing, hideLibrary })}
      />
    </>
  );
}
