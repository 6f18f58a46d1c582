/*
 * Shows a dialog in which one command of a game is picked, by search, category or scrolling. The
 * search text goes through useCommandGroups, and the category chip then narrows the returned
 * groups. Picking a row only calls `onPick`; the caller has to take the dialog away. It is meant
 * to be mounted just while open, which is why focus is set on mount and the search starts empty
 * each time.
 */
import { useEffect, useRef, useState } from 'react';
import { CommandList } from '#launcher/features/pickers/commands/command-list.tsx';
import { CommandRow, CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { useCommandGroups } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { cycleTab, focusOn } from '#launcher/kit/layers/focus.ts';
import { useDismiss } from '#launcher/kit/layers/use-dismiss.ts';
import { CloseButton } from '#launcher/kit/sheet/sheet.tsx';
import { tCount, useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { commandFieldNames, isSensitiveCommand } from '../goal-editing.ts';
import styles from './event.module.css';

/**
 * Groups after the fourth get no chip; their commands are listed while "All" is chosen.
 */
const MAX_CATEGORY_CHIPS = 4;
/**
 * Shares the number type of the group indexes, so it has to stay a value that no group uses.
 */
const ALL = -1;

interface Props {
  gameName: string;
  commands: readonly GameCommand[];
  /**
   * Null marks no row, either because no event is stored or because the stored one matches no
   * command.
   */
  chosenId: string | null;
  onPick: (command: GameCommand) => void;
  onClose: () => void;
  returnFocus: () => void;
}

/** Covers the settings column. */
export function EventPicker({ gameName, commands, chosenId, onPick, onClose, returnFocus }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  const panel = useRef<HTMLDivElement>(null);
  const searchField = useRef<HTMLInputElement>(null);
  const [search, setSearch] = useState('');
  const [category, setCategory] = useState(ALL);
  const { enabled, groups, query } = useCommandGroups(commands, { search, uncategorised: 'other' });
  // Dismissal is on for the whole life of the component, since it exists only while the picker is
  // open. `returnFocus` lets focus go back to the button that opened it.
  useDismiss(true, panel, onClose, returnFocus);
  // The empty dependency list makes this run on mount only, when the ref is already filled.
  // Running it on later renders would pull focus back to the search while the user moves through
  // the rows.
  useEffect(() => focusOn(searchField.current), []);

  // The chip value is the group's own `index`, not its place in this slice, and the list filter
  // compares with the same field.
  const chips = groups.slice(0, MAX_CATEGORY_CHIPS).map(({ index, label }) => ({ value: index, label }));
  // Two fields named Amount and Speed read as "Amount · Speed". A command without fields joins to
  // an empty string, which `||` replaces with "No options"; `??` would let the empty string
  // through.
  const optionsOf = (command: GameCommand) =>
    commandFieldNames(command)
      .map((name) => tCatalog(name))
      .join(' · ') || t('No options');

  // Key presses bubble up from the search, chips and rows, so one handler here covers Tab for the
  // whole panel. The list's `resetKey` joins category and query, so it changes when either does.
  return (
    <div
      ref={panel}
      role="dialog"
      aria-label={t('Pick an event')}
      className={styles.picker}
      onKeyDown={(event) => event.key === 'Tab' && cycleTab(event.nativeEvent, event.currentTarget)}
    >
      <header>
        <div>
          <h3>{t('Pick an event')}</h3>
          <small>
            {tCount(enabled.length, '{game} · {n} event', '{game} · {n} events', {
              game: gameName,
              n: enabled.length,
            })}
          </small>
        </div>
        <CloseButton onClick={onClose} />
      </header>
      <SearchInput ref={searchField} label={t('Search events')} value={search} onChange={setSearch} />
      {groups.length > 1 && (
        <Chips
          label={t('Category')}
          options={[{ value: ALL, label: t('All') }, ...chips]}
          value={category}
          onChange={setCategory}
        />
      )}
      <div className={styles.list}>
        <CommandList
          label={t('Pick an event')}
          groups={groups.filter(({ index }) => category === ALL || index === category)}
          resetKey={`${category}:${query}`}
          chosenId={chosenId}
          emptyText={t('No events match.')}
          renderRow={(command) => (
            <CommandRow
              command={command}
              detail={optionsOf(command)}
              tags={isSensitiveCommand(command) && <CommandTag warns>{t('Harsh event')}</CommandTag>}
              selected={command.id === chosenId}
              onPress={() => onPick(command)}
            />
          )}
        />
      </div>
      <small>{t("Each game's goal picks its own event.")}</small>
    </div>
  );
}
