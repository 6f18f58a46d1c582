/*
 * Shows the streaming country on a button that opens the list for changing it. A pick closes the
 * list and goes to regionChoice, which saves it. The button keeps showing the `chosen` prop, so
 * the new country appears only when the parent passes it down; until then a spinner or an error
 * note tells how the save is going.
 */
import { useState } from 'react';
import { saveTikTokRegion } from '#launcher/data/gift-region.ts';
import { shownCode } from '#launcher/features/identity/tiktok-regions.ts';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { useObservable } from '#launcher/kit/observable.ts';
import { Spinner } from '#launcher/kit/spinner.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { SettingsIcon } from '../icons.ts';
import { Note } from '../parts.tsx';
import { trackedChoice } from '../saves.ts';
import styles from './country.module.css';
import { CountryList } from './country-list.tsx';

/**
 * Kept outside the component, so a running save or its error isn't lost when the component
 * unmounts.
 */
const regionChoice = trackedChoice('region', saveTikTokRegion);

interface Props {
  /**
   * Undefined both when nothing is chosen and when the choice hasn't been read; `isUnread` tells
   * the two apart.
   */
  chosen: TikTokRegion | undefined;
  isUnread: boolean;
  regions: readonly TikTokRegion[];
}

/** The streaming country, which decides the gifts' names and coins. It changes once it is saved. */
export function Country({ chosen, isUnread, regions }: Props) {
  const t = useT();
  // While unread, `detail` stays undefined, so the standard gift list isn't announced before it is
  // known to apply.
  const [title, detail] = isUnread
    ? [t('Loading…')]
    : [t('Choose your streaming country'), t('Standard gift list')];
  const { pending, error } = useObservable(regionChoice.state);
  // Holds the clicked button instead of a flag: null means closed, and an element means open and
  // is also what the list is anchored to.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  // `aria-disabled` doesn't stop clicks, so the click handler checks `pending` itself. A click
  // while the list is open closes it.
  return (
    <div className={styles.country}>
      <p className="two-lines" title={t('Sets gift names and coins · pick it yourself')}>
        <b>{t('Streaming country')}</b> {t('Sets gift names and coins · pick it yourself')}
      </p>
      <button
        id="settings-tiktok-region"
        type="button"
        className={styles.picker}
        data-invalid={error ? true : undefined}
        // Not `disabled`, which would drop the keyboard focus.
        aria-disabled={Boolean(pending)}
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={({ currentTarget }) => setAnchor(anchor || pending ? null : currentTarget)}
      >
        {chosen ? <RegionFlag code={chosen.code} /> : <SettingsIcon name="globe" size={22} />}
        <span>
          <b className="ellipsis">{chosen?.label ?? title}</b>
          <small className="ellipsis">
            {chosen ? t('TikTok gifts · {code}', { code: shownCode(chosen.code) }) : detail}
          </small>
        </span>
        {pending ? <Spinner /> : <SettingsIcon name="down" />}
      </button>
      {error && (
        <Note icon="warn" tone="bad" className={styles.error}>
          <b title={error}>{error}</b>{' '}
          {chosen
            ? t('Still {country} · try again', { country: chosen.label })
            : t('Nothing changed · try again')}
        </Note>
      )}
      {anchor && (
        <CountryList
          anchor={anchor}
          value={chosen?.code}
          regions={regions}
          onClose={() => setAnchor(null)}
          onPick={(code) => {
            // The list closes before the save starts, since progress and failure are shown on and
            // under the button. A null code, for an unlisted country, is saved the same way.
            setAnchor(null);
            regionChoice.choose(code);
          }}
        />
      )}
    </div>
  );
}
