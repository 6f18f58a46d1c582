/*
 * Shows a popover in which the streamer searches for a country and picks one by mouse or keyboard.
 * The typed text narrows `regions` to `matches`, and both the buttons and the keyboard handling
 * work from that list. One key handler on the popover moves the focus between the search box and
 * the entries. A pick or a close is only reported to the parent, which has to take the popover
 * away.
 */
import type { KeyboardEvent } from 'react';
import { useRef, useState } from 'react';
import { matchingRegions, shownCode } from '#launcher/features/identity/tiktok-regions.ts';
import { RegionFlag } from '#launcher/kit/art/region-flag.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';
import { SettingsIcon } from '../icons.ts';
import { QsPopover } from '../popover.tsx';
import styles from './country.module.css';

interface Props {
  anchor: HTMLElement;
  /**
   * Undefined when no country is chosen; no entry is then checked.
   */
  value: string | undefined;
  regions: readonly TikTokRegion[];
  /** Null: the streamer's country isn't listed. */
  onPick: (code: string | null) => void;
  onClose: () => void;
}

/**
 * Printable keys have a one-character name, unlike "Enter" or "ArrowDown". Space is left out
 * because it presses the focused button, and the modifiers because they make shortcuts.
 */
const isTyping = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && key !== ' ' && !ctrlKey && !altKey && !metaKey;

export function CountryList({ anchor, value, regions, onPick, onClose }: Props) {
  const t = useT();
  const search = useRef<HTMLInputElement>(null);
  const menu = useRef<HTMLDivElement>(null);
  const [text, setText] = useState('');
  const isSearching = text.trim() !== '';
  const matches = matchingRegions(regions, text);
  // The first match, which Enter picks. It exists only during a search, so Enter in an empty box
  // doesn't choose a country by accident.
  const best = isSearching ? matches[0] : undefined;

  function handleKey(event: KeyboardEvent<HTMLElement>) {
    // While an input method is composing, Enter and the arrows belong to it; without this,
    // confirming a word could pick a country.
    if (event.nativeEvent.isComposing) return;
    // The default isn't prevented, so the browser still moves the focus on.
    if (event.key === 'Tab') return onClose();
    // Read from the page on each key press, so the entries fit the current search and include the
    // "not listed" button when it is shown. Without matches there is no menu and the array is
    // empty.
    const entries = [...(menu.current?.querySelectorAll('button') ?? [])];
    const at = entries.findIndex((entry) => entry.matches(':focus'));
    const inSearch = event.target === search.current;
    // The character lands in whatever has the focus by the end of this event.
    if (!inSearch && isTyping(event)) return search.current?.focus();
    if (inSearch && event.key === 'Enter' && best) {
      event.preventDefault();
      return onPick(best.code);
    }
    // From the search box, ArrowDown goes to the chosen country if it is among the matches,
    // otherwise to the first entry. This needs the country buttons to come first and in the order
    // of `matches`. Within the menu, ArrowDown stops at the last entry, and ArrowUp from the first
    // (0 - 1 finds nothing) returns to the search box.
    const targets: Record<string, HTMLElement | null | undefined> = inSearch
      ? { ArrowDown: entries[matches.findIndex(({ code }) => code === value)] ?? entries[0] }
      : {
          ArrowDown: entries[at + 1] ?? entries[at],
          ArrowUp: entries[at - 1] ?? search.current,
          Home: entries[0],
          End: entries.at(-1),
        };
    const target = targets[event.key];
    // Keys without a target keep their usual effect, such as Home and End moving the cursor in the
    // search box.
    if (!target) return;
    event.preventDefault();
    target.focus();
  }

  return (
    <QsPopover
      anchor={anchor}
      label={t('Streaming country')}
      className={styles.list}
      onClose={onClose}
      onKeyDown={handleKey}
    >
      <header>
        <h3>{t('Where do you go LIVE from?')}</h3>
        <p>
          {t("Gift names and coin values differ by country. We don't detect it.")}{' '}
          {tCount(regions.length, '1 country so far.', '{count} countries so far.')}
        </p>
        <TextInput
          ref={search}
          label={t('Search countries...')}
          placeholder={t('Search countries...')}
          autoComplete="off"
          icon={<SettingsIcon name="search" />}
          suffix={<kbd>{t('Esc')}</kbd>}
          value={text}
          onChange={setText}
        />
      </header>
      {matches.length === 0 ? (
        <p role="status" className={styles.none}>
          {t('No countries found')}
        </p>
      ) : (
        <div ref={menu} role="menu" aria-label={t('Streaming country')} tabIndex={0}>
          {matches.map((region) => (
            <button
              key={region.code}
              type="button"
              role="menuitemradio"
              tabIndex={-1}
              aria-checked={region.code === value}
              data-best={region === best || undefined}
              onClick={() => onPick(region.code)}
            >
              <RegionFlag code={region.code} />
              <span className="ellipsis">{region.label}</span>
              <small>{shownCode(region.code)}</small>
              <SettingsIcon name="check" className={styles.check} />
            </button>
          ))}
          {!isSearching && (
            <>
              <hr />
              <button type="button" role="menuitem" tabIndex={-1} onClick={() => onPick(null)}>
                <SettingsIcon name="globe" />
                <span>
                  {t("My country isn't listed")}
                  <small>{t('Use the standard gift list')}</small>
                </span>
              </button>
            </>
          )}
        </div>
      )}
    </QsPopover>
  );
}
