/*
 * Shows a game's commands by category in a sheet, where each can be tried out. CommandListSheet
 * takes the grouped entries from the page controller and gives each group to a Category, which
 * decides whether it is open and how many rows it draws. Folding, test results, expanded rows and
 * typed values all live in the controller's command tester, so the components here keep no state
 * of their own.
 */
import { useId } from 'react';
import { silenceText } from '#launcher/features/mod-setup/use-launch-status.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { QuietSheet, SheetBody, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { tCount, useT, useTCatalog } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { PROGRESSIVE_HEAD } from '../controller/use-command-tester.ts';
import type { GamePageController } from '../use-game-page-controller.ts';
import styles from './command-list-sheet.module.css';
import { CommandRow } from './command-row.tsx';

/** A longer category starts folded. */
const FOLDS_ABOVE = 20;

interface CategoryProps {
  category: string;
  commands: readonly GameCommand[];
  tester: GamePageController['commands'];
}

function Category({ category, commands, tester }: CategoryProps) {
  const t = useT();
  const tCatalog = useTCatalog();
  const id = useId();
  const { toggledCategories, deferredTails, testStates, expandedCommands } = tester;
  // The set holds the categories that differ from their default, not the open ones. With 12
  // commands the default is open, so a toggled one gives true !== true and is closed; with 30 it
  // gives false !== true and is open. Exactly 20 still starts open.
  const isOpen = commands.length <= FOLDS_ABOVE !== toggledCategories.has(category);
  // A cut category draws only its first PROGRESSIVE_HEAD rows, while the number in its heading
  // still counts them all.
  const isCut = deferredTails === 'all' || deferredTails.has(category);
  // Rows exist only while the category is open. Typed values are read from a ref, so typing alone
  // does not redraw the list, and a row that is mounted again gets back what the ref holds for it.
  return (
    <section className={styles.category}>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={id}
        onClick={() => tester.toggleCategory(category, !isOpen)}
      >
        <PopIcon name="down" className={cx(!isOpen && styles.closed)} />
        <b>{category ? tCatalog(category) : t('Other')}</b>
        <span>{commands.length}</span>
      </button>
      <ul id={id} hidden={!isOpen}>
        {isOpen &&
          (isCut ? commands.slice(0, PROGRESSIVE_HEAD) : commands).map((command) => (
            <CommandRow
              key={command.id}
              command={command}
              test={testStates.get(command.id)}
              isExpanded={expandedCommands.has(command.id)}
              values={tester.commandFieldValuesRef.current.get(command.id)}
              onToggle={tester.handleToggleExpandedCommand}
              onChange={tester.handleCommandFieldChange}
              onTest={tester.handleTest}
            />
          ))}
      </ul>
    </section>
  );
}

interface Props {
  ctl: GamePageController;
  onClose: () => void;
}

/** All of the game's commands, each with a test button. */
export function CommandListSheet({ ctl, onClose }: Props) {
  const t = useT();
  const { liveGame } = ctl.page;
  const { entries, enabledCommands } = ctl.commands;
  // While disconnected the note takes the first of these that is there: the obstacle, the text
  // made from the trouble, then the plain request to launch the game.
  const { isConnected, obstacle, trouble } = ctl.connection;
  return (
    <QuietSheet size="l" onEscape={onClose}>
      <SheetHeader
        lead={<Art src={squareArt(liveGame)} name={liveGame.name} className={styles.art} />}
        title={liveGame.name}
        lede={tCount(enabledCommands.length, '{count} event', '{count} events')}
        onClose={onClose}
      />
      <SheetBody className={styles.body}>
        {!isConnected && (
          <p className={styles.note}>
            {obstacle ?? silenceText(t, liveGame.name, trouble) ?? t('Launch your game to connect')}
          </p>
        )}
        {entries.map(([category, commands]) => (
          <Category key={category} category={category} commands={commands} tester={ctl.commands} />
        ))}
      </SheetBody>
    </QuietSheet>
  );
}
