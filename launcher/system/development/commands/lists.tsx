/*
 * Two sample panes for choosing game events, one for a single choice and one for ticking several.
 * Both load the game's commands, pass them with the search text through useCommandGroups and give
 * the resulting groups to CommandList. The choice is kept as command ids in local state, apart
 * from the groups, so it outlasts a search that hides the chosen rows. Each pane sits in its own
 * boundary, because the lists read their data without a loading check.
 */
import { useCallback, useState } from 'react';
import { useGameCommands } from '#launcher/data/games.ts';
import { useCategoryFolds } from '#launcher/features/pickers/commands/category-folds.ts';
import {
  CategoryHead,
  CommandList,
  CommandsBoundary,
} from '#launcher/features/pickers/commands/command-list.tsx';
import { ChoiceRow, CommandRow, CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { useCommandGroups } from '#launcher/features/pickers/commands/use-command-groups.ts';
import { Card } from '#launcher/kit/card.tsx';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import type { GameCommand } from '#shared/games/catalogue.ts';
import styles from '../picker-samples.module.css';

type Props = { gameId: string };

/**
 * The most events that can be ticked at once in the second pane.
 */
const ROOM = 4;
/**
 * For a command that isn't sensitive this gives back the falsy flag itself, which React draws as
 * nothing.
 */
const harshTag = ({ streamerSensitive }: GameCommand) =>
  streamerSensitive && <CommandTag warns>Harsh</CommandTag>;

/**
 * The component is kept in the capitalised name List because JSX treats lowercase names as HTML
 * elements. The result is an array, so each card needs a key, and the titles must stay distinct.
 */
export const ListSamples = ({ gameId }: Props) =>
  [
    { title: 'One event', List: OneCommand },
    { title: 'Several events', List: SeveralCommands },
  ].map(({ title, List }) => (
    <Card key={title} title={title}>
      <div className={styles.pane}>
        <CommandsBoundary>
          <List gameId={gameId} />
        </CommandsBoundary>
      </div>
    </Card>
  ));

function OneCommand({ gameId }: Props) {
  const commands = useGameCommands(gameId).data;
  // Starts on the third command from the end: with five commands that is index 2. With fewer than
  // three, at(-3) is undefined and the choice becomes null, which selects "No game event". Later
  // changes of the list don't move the choice.
  const [chosenId, setChosenId] = useState(commands.at(-3)?.id ?? null);
  const [search, setSearch] = useState('');
  const [category, setCategory] = useState('');
  // Keeps its identity until the category changes, so the hook receives a new filter only when the
  // result can differ. An empty category accepts every command.
  const filter = useCallback((_: GameCommand, key: string) => !category || key === category, [category]);
  const { enabled, groups, query } = useCommandGroups(commands, { search, searchesCategory: true, filter });
  // At most four groups get a chip, in the order of the groups. Others can still be found in the
  // list under "All".
  const chips = groups
    .slice(0, 4)
    .map((group) => ({ value: group.key, label: group.label, count: group.commands.length }));
  // Null is a choice of its own here, not a missing one, so this row is selected exactly when no
  // command is.
  const none = (
    <>
      <CategoryHead label="Other" />
      <ChoiceRow
        name="No game event"
        detail="Only the sound plays"
        selected={chosenId === null}
        onPress={() => setChosenId(null)}
      />
    </>
  );
  // The reset key joins query and category, so a change of either one gives a new key. The row for
  // no event is added only while both are empty, since it is not a search result.
  return (
    <>
      <SearchInput
        label="Search events"
        placeholder={`Search ${enabled.length} events`}
        value={search}
        onChange={setSearch}
      />
      <Chips
        label="Category"
        options={[{ value: '', label: 'All' }, ...chips]}
        value={category}
        onChange={setCategory}
      />
      <CommandList
        label="Events"
        groups={groups}
        resetKey={`${query}|${category}`}
        chosenId={chosenId}
        tail={!query && !category && none}
        emptyText="No events match"
        renderRow={(command) => (
          <CommandRow
            command={command}
            tags={harshTag(command)}
            selected={command.id === chosenId}
            onPress={() => setChosenId(command.id)}
          />
        )}
      />
    </>
  );
}

function SeveralCommands({ gameId }: Props) {
  // Ids in the order they were ticked. Unticking and ticking again moves an id to the end.
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const [search, setSearch] = useState('');
  const { groups, query } = useCommandGroups(useGameCommands(gameId).data, { search });
  // The folds get the query from the hook, not the raw search text, so they follow the same value
  // as the groups.
  const folds = useCategoryFolds({ query, withExemptions: true });
  // With four ticked, the remaining rows are disabled but the ticked ones stay pressable. Without
  // the isTicked check nothing could be unticked at the limit, and the list would be stuck there.
  function renderRow(command: GameCommand) {
    const isTicked = ticked.includes(command.id);
    return (
      <CommandRow
        command={command}
        tickable
        tags={harshTag(command)}
        selected={isTicked}
        disabled={!isTicked && ticked.length >= ROOM}
        onPress={() =>
          setTicked(isTicked ? ticked.filter((id) => id !== command.id) : [...ticked, command.id])
        }
      />
    );
  }
  return (
    <>
      <SearchInput label="Search commands…" value={search} onChange={setSearch} />
      <CommandList
        label="Events to add"
        {...{ groups, folds, renderRow }}
        resetKey={query}
        emptyText="No events match"
      />
    </>
  );
}
