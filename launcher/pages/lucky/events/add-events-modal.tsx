/*
 * Lets the user tick several commands of one game and add them in one go. The ticks are held in
 * the order they were made, restored from a kept draft for the same place, and limited by room. If
 * a ticked command is harsh, the first press of the main button swaps the list for a question, and
 * onAdd runs only on the second. Going back from the question leaves the ticks as they were.
 */
import { useRef, useState } from 'react';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { useCategoryFolds } from '#launcher/features/pickers/commands/category-folds.ts';
import { CommandList } from '#launcher/features/pickers/commands/command-list.tsx';
import { CommandRow, CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { useCommandGroups } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { isLuckyCommandSensitive } from '#shared/lucky/eligibility.ts';
import type { Place } from '../kept-drafts.ts';
import { keptFor, keptPicks } from '../kept-drafts.ts';
import { LuckySheet } from '../lucky-sheet.tsx';
import styles from './events.module.css';

interface Props {
  place: Place;
  gameName: string;
  commands: readonly GameCommand[];
  /**
   * These only give a row its "Added" tag. Such a command can still be ticked again.
   */
  existingCodes: readonly string[];
  /** How many more entries the profile can take. */
  room: number;
  /** Gets the commands in the order in which they were ticked. */
  onAdd: (commands: readonly GameCommand[]) => void;
  onClose: () => void;
}

export function LuckyAddEventsModal(props: Props) {
  const { place, gameName, commands, existingCodes, room, onAdd, onClose } = props;
  const t = useT();
  const searchRef = useRef<HTMLInputElement>(null);
  // Held here and not in the list's branch, so the search text is still there after the harsh
  // question has replaced the list and the user goes back.
  const [search, setSearch] = useState('');
  // The function form looks up the kept draft on mount only. Later changes to place don't reload
  // the ticks.
  const [ticked, setTicked] = useState(() => keptFor(keptPicks, place)?.ticked ?? []);
  // The last argument is true only while something is ticked, so an empty selection isn't
  // presented as a draft to keep.
  useKeptDraft(keptPicks, { ...place, ticked }, ticked.length > 0);
  const [isAsking, setAsking] = useState(false);
  const { enabled, groups, query } = useCommandGroups(commands, { search });
  const folds = useCategoryFolds({ query, withExemptions: true });
  // Derived from the ticks on each render, so unticking the last harsh command also removes the
  // need for the question.
  const harsh = ticked.filter(isLuckyCommandSensitive);
  // With a room of 3 and 3 ticks, all unticked rows are disabled, but ticked ones still respond,
  // so the user can swap one for another. With a room of 0 this is true from the start.
  const isFull = ticked.length >= room;

  function renderRow(command: GameCommand) {
    // Compared by id, because ticks restored from a kept draft need not be the same objects as
    // those in commands.
    const isTicked = ticked.some(({ id }) => id === command.id);
    return (
      <CommandRow
        command={command}
        tickable
        selected={isTicked}
        disabled={isFull && !isTicked}
        tags={
          <>
            {isLuckyCommandSensitive(command) && <CommandTag warns>{t('Harsh')}</CommandTag>}
            {existingCodes.includes(command.code) && <CommandTag>{t('Added')}</CommandTag>}
          </>
        }
        onPress={() =>
          setTicked(isTicked ? ticked.filter(({ id }) => id !== command.id) : [...ticked, command])
        }
      />
    );
  }

  // Both buttons change their job with isAsking. The left one closes the sheet or goes back to the
  // list; the right one asks or adds. With 3 ticks of which 1 is harsh, the first press only sets
  // isAsking and the second hands over all 3, not just the harsh one.
  const buttons = (
    <>
      <Button look="quiet" onClick={singlePress(isAsking ? () => setAsking(false) : onClose)}>
        {isAsking ? t('Back') : t('Cancel')}
      </Button>
      <Button
        look="primary"
        disabled={ticked.length === 0}
        onClick={singlePress(() => (harsh.length && !isAsking ? setAsking(true) : onAdd(ticked)))}
      >
        {isAsking ? t('Add anyway') : t('Add selected ({count})', { count: ticked.length })}
      </Button>
    </>
  );

  return (
    <LuckySheet
      title={t('Add events from {game}', { game: gameName })}
      icon="plus"
      layout="list"
      buttons={buttons}
      initialFocus={searchRef}
      onClose={onClose}
    >
      {isAsking ? (
        <HarshQuestion commands={harsh} />
      ) : (
        <>
          <div>
            <SearchInput
              ref={searchRef}
              label={t('Search events')}
              placeholder={t('Search commands…')}
              value={search}
              onChange={setSearch}
            />
          </div>
          <CommandList
            label={t('Events')}
            groups={groups}
            folds={folds}
            resetKey={query}
            renderRow={renderRow}
            emptyText={
              enabled.length ? t('No commands match your search.') : t('No commands available for this game.')
            }
          />
          <p className={styles.full} role="status">
            {room === 0
              ? t('This profile is full. Remove an event to add another.')
              : isFull && t('That fills the profile.')}
          </p>
        </>
      )}
    </LuckySheet>
  );
}

/**
 * Names just the harsh commands among the ticks. The alert role makes screen readers announce the
 * question when it takes the list's place.
 */
function HarshQuestion({ commands }: { commands: readonly GameCommand[] }) {
  const t = useT();
  const tCatalog = useTCatalog();
  return (
    <div className={styles.harsh} role="alert">
      <h3>{t('These events are harsh')}</h3>
      <ul>
        {commands.map((command) => (
          <li key={command.id}>{commandName(command, tCatalog)}</li>
        ))}
      </ul>
      <p>
        {t(
          'They never fire without the animation, and each one rests for 10 minutes after it plays. Add them anyway?',
        )}
      </p>
    </div>
  );
}
