/*
 * Lets the user pick one of a game's commands and edit its parameters, with the choice held by the
 * owner. Without collapsible, the list and the parameters are shown together. With it they
 * alternate: the open list hides parameters and footer, and choosing folds the list into a summary
 * line. The loaded commands are grouped and searched, the folds decide which categories show their
 * rows, and every press on a row ends in one function that works out the new choice.
 */
import type { ReactNode } from 'react';
import { useEffect, useRef, useState } from 'react';
import { useGameCommands } from '#launcher/data/games.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { SearchInput } from '#launcher/kit/fields/text-input.tsx';
import { focusOn } from '#launcher/kit/layers/focus.ts';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { commandName } from '../../rules/mapping-words.ts';
import { useCategoryFolds } from './category-folds.ts';
import styles from './command-config.module.css';
import { CommandList } from './command-list.tsx';
import { commandDefaults } from './command-params.ts';
import { CommandParamsGrid } from './command-params-grid.tsx';
import { ChoiceRow, CommandRow } from './command-row.tsx';
import type { CommandChoice } from './config-value.ts';
import { useCommandGroups } from './use-command-groups.ts';

interface Props {
  gameId: string;
  choice: CommandChoice;
  onChange: (choice: CommandChoice) => void;
  collapsible?: boolean;
  disabled?: boolean;
  /**
   * Drawn below the parameters and hidden with them.
   */
  footer: ReactNode;
}

/** One game's commands and the chosen one's parameters. Its owner mounts it anew for each game. */
export function CommandSection({ gameId, choice, onChange, collapsible, disabled, footer }: Props) {
  const { commandId, commandParams } = choice;
  const t = useT();
  const tCatalog = useTCatalog();
  const commands = useGameCommands(gameId).data;
  // Keeps the choice from the first render; later props don't alter it. This is what lets a return
  // to the first command bring back its stored parameters.
  const [initial] = useState(choice);
  const [search, setSearch] = useState('');
  const { groups, query } = useCommandGroups(commands, { search, keepsBlanks: true });
  // Exemptions are not asked for, so every category above the threshold starts folded, whatever
  // its name.
  const folds = useCategoryFolds({ query, chosenId: commandId });
  // With no command chosen yet the list starts open.
  const { isBrowsing, browse, searchRef, changeRef } = useBrowsing(commandId === null);

  const chosen = commands.find(({ id }) => id === commandId);
  // True for an id that the game doesn't have and for a disabled command. No choice at all is not
  // a lost one.
  const isChoiceGone = commandId !== null && !chosen?.enabled;
  // A lost choice forces the list open whatever the browsing state says, until another choice
  // arrives from the owner.
  const isListOpen = !collapsible || isBrowsing || isChoiceGone;
  const chosenName = chosen ? commandName(chosen, tCatalog) : t('— No event —');

  // Null stands for the row without a command.
  function choose(command: GameCommand | null): void {
    const id = command?.id ?? null;
    // Comes before the early return below, so pressing the row already chosen still folds the
    // list.
    if (collapsible) browse(false);
    // In a folding list, pressing the current row confirms it. Without this line the next one
    // would clear the choice.
    if (collapsible && id === commandId) return;
    // In a list that doesn't fold, a second press on the chosen row takes the choice back,
    // parameters included.
    if (id === null || id === commandId) return onChange({ commandId: null, commandParams: {} });
    // If Crate was stored with a count of 7 and the default is 3, going to Bomb gives Bomb's
    // defaults, and going back to Crate gives 7 again. Edits made to Crate in between are not
    // kept.
    onChange(id === initial.commandId ? initial : { commandId: id, commandParams: commandDefaults(command) });
  }

  return (
    <>
      {isListOpen ? (
        <div className={styles.browser}>
          <Field label={t('Command')}>
            <div className={styles.search}>
              <SearchInput
                ref={searchRef}
                label={t('Command')}
                placeholder={t('Search commands…')}
                value={search}
                disabled={disabled}
                onChange={setSearch}
              />
              {collapsible && !isChoiceGone && (
                <Button onClick={singlePress(() => browse(false))}>{t('Done')}</Button>
              )}
            </div>
          </Field>
          <CommandList
            label={t('Commands')}
            groups={groups}
            resetKey={query}
            chosenId={commandId}
            folds={folds}
            lead={
              <ChoiceRow
                name={t('— No event —')}
                selected={commandId === null}
                disabled={disabled}
                onPress={() => choose(null)}
              />
            }
            emptyText={query ? t('No events match') : t('No commands available for this game.')}
            renderRow={(command) => (
              <CommandRow
                command={command}
                selected={command.id === commandId}
                disabled={disabled}
                onPress={() => choose(command)}
              />
            )}
          />
        </div>
      ) : (
        <div className={styles.summary}>
          <span>
            <small>{t('Command')}</small>
            <strong className="ellipsis" title={chosenName}>
              {chosenName}
            </strong>
          </span>
          <Button ref={changeRef} size="small" disabled={disabled} onClick={singlePress(() => browse(true))}>
            {t('Change')}
          </Button>
        </div>
      )}
      {!(collapsible && isListOpen) && (
        <>
          <CommandParamsGrid
            key={commandId}
            command={chosen}
            params={commandParams}
            disabled={disabled}
            onChange={(params) => onChange({ commandId, commandParams: params })}
          />
          {footer}
        </>
      )}
    </>
  );
}

/** List and summary take each other's place, so the focus goes along. */
function useBrowsing(startsOpen: boolean) {
  // Both live in one object so that each call to browse makes a new state and runs the effect.
  // movesFocus starts false, so the form doesn't grab the focus when it appears.
  const [state, setState] = useState({ isBrowsing: startsOpen, movesFocus: false });
  const searchRef = useRef<HTMLInputElement>(null);
  const changeRef = useRef<HTMLButtonElement>(null);
  // Runs after the list and the summary have swapped, when the ref of the newly drawn element is
  // set. Focusing right in the press handler would be too early, as that element isn't there yet.
  useEffect(() => {
    if (state.movesFocus) focusOn(state.isBrowsing ? searchRef.current : changeRef.current);
  }, [state]);
  const browse = (isBrowsing: boolean) => setState({ isBrowsing, movesFocus: true });
  return { isBrowsing: state.isBrowsing, browse, searchRef, changeRef };
}
