/*
 * Lets the user choose one country from a searchable menu. A single query state says both whether
 * the menu is open and what is typed in it; the options are filtered from it on each render. The
 * choice itself belongs to the caller, and picking an option closes the menu before reporting the
 * code.
 */
import { useEffect, useRef, useState } from 'react';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useDismiss } from '#launcher/kit/layers/use-dismiss.ts';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { TIKTOK_REGIONS } from '#shared/live/tiktok-regions.ts';
import styles from './region-select.module.css';
import { matchingRegions, shownCode } from './tiktok-regions.ts';

interface Props {
  id?: string;
  /** Empty: none yet. */
  value: string;
  onChange: (code: string) => void;
  regions?: readonly TikTokRegion[];
  /**
   * Adds a last entry for a missing country. It shows only while the search is blank.
   */
  onNotListed?: () => void;
  disabled?: boolean;
  placeholder?: string;
}

/** A drop-down of countries, with a search. */
export function TikTokRegionSelect(props: Props) {
  const { id, value, onChange, regions = TIKTOK_REGIONS, onNotListed, disabled, placeholder } = props;
  const t = useT();
  const box = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  /** Null while the menu is closed. */
  const [query, setQuery] = useState<string | null>(null);
  // Compared with null because an empty string means open with nothing typed: null is closed, ''
  // lists all regions, 'ger' narrows them.
  const isOpen = query !== null;
  const close = () => setQuery(null);
  // Gets the box that holds both button and menu, and a way to put the focus back on the button.
  useDismiss(isOpen, box, close, () => button.current?.focus());
  // The search input exists only while the menu is open, so the focus has to wait for the render.
  // Depending on isOpen, not on the query, keeps typing from triggering it again.
  useEffect(() => {
    if (isOpen) box.current?.querySelector('input')?.focus();
  }, [isOpen]);

  // A value that isn't among the regions finds nothing, and the button then shows the placeholder
  // as if no country were chosen.
  const selected = regions.find(({ code }) => code === value);
  const matches = matchingRegions(regions, query ?? '');
  // Returns a click handler and doesn't run the action itself. The menu closes first, whatever the
  // action does.
  const closing = (action: () => void) => () => {
    close();
    action();
  };
  return (
    <div ref={box} className={styles.select}>
      <Button
        ref={button}
        id={id}
        disabled={disabled}
        aria-expanded={isOpen}
        onClick={() => setQuery(isOpen ? null : '')}
      >
        {selected && <RegionFlag code={selected.code} />}
        <span className="ellipsis">{selected?.label ?? placeholder ?? t('Choose a country')}</span>
        <QlIcon name="chevdown" size={16} />
      </Button>
      {isOpen && (
        <div className={styles.menu}>
          <SearchInput value={query} onChange={setQuery} label={t('Search countries...')} />
          <div className={styles.options}>
            {matches.map(({ code, label }) => (
              <button
                key={code}
                type="button"
                aria-pressed={code === value}
                onClick={closing(() => onChange(code))}
              >
                <RegionFlag code={code} />
                <span className="ellipsis">{label}</span>
                <code>{shownCode(code)}</code>
              </button>
            ))}
            {!matches.length && <p>{t('No countries found')}</p>}
            {onNotListed && !query.trim() && (
              <button type="button" onClick={closing(onNotListed)}>
                <PopIcon name="globe" />
                {t("My country isn't listed")}
              </button>
            )}
          </div>
        </div>
      )}
    </div>
  );
}
