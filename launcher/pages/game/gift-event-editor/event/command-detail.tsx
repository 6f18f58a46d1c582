/*
 * Shows the details of one chosen command: its name and tags, other gift events that use it, its
 * description, its parameters and its timing. Edits go straight to the shared draft through
 * update, and the test button sends the draft's parameters, so unsaved values can be tried in the
 * game. Names, categories and descriptions from the catalogue go through their own translator,
 * apart from the window's texts.
 */
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import { CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Button } from '#launcher/kit/button.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { EditorIcon } from '../icons.ts';
import type { PaneProps } from '../pane.tsx';
import { Line, Note } from '../pane.tsx';
import type { CommandUse } from '../use-other-rules.ts';
import { DetailHead, ParamRows } from './detail-parts.tsx';
import styles from './event.module.css';
import type { TestEvent } from './test-button.tsx';
import { TestButton } from './test-button.tsx';
import { Timing } from './timing.tsx';
import { useUsesList } from './uses.tsx';

/**
 * A field of one of these types makes the note about viewer names appear. A field without a type
 * counts as '' and matches none of them.
 */
const TEXT_TYPES = ['string', 'text', 'both'];

interface Props extends PaneProps {
  command: GameCommand;
  /**
   * What the parameters are compared with. They are passed on only once commandParams has been
   * edited; until then the rows get no base.
   */
  baseParams: CommandValues;
  uses: readonly CommandUse[];
  onTest: TestEvent;
  /**
   * Leaving this out hides the "Make it random" button.
   */
  onRandom?: () => void;
}

/** The chosen command: what it does, its parameters and its timing. */
export function CommandDetail({ command, baseParams, uses, onTest, onRandom, ...pane }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  // The pane's props are read here and also handed on whole to the timing rows, so both work on
  // the same draft.
  const { draft, update, edited } = pane;
  const name = commandName(command, tCatalog);
  // A missing description skips the translator, and the paragraph is then left out.
  const description = command.description && tCatalog(command.description);
  const fields = commandFields(command);
  // An empty result leaves out the "Also triggered by" note.
  const list = useUsesList(uses);
  // In the note about viewer names each placeholder is filled with its own text, so {nickname} and
  // {username} reach the reader with their braces, just as they have to be typed.
  return (
    <>
      <DetailHead
        icon="bolt"
        title={name}
        tags={
          <>
            <CommandTag>{command.category ? tCatalog(command.category) : t('General')}</CommandTag>
            {command.streamerSensitive && <CommandTag warns>{t('Harsh')}</CommandTag>}
          </>
        }
      />
      <Line>
        {onRandom && (
          <Button
            look="quiet"
            size="small"
            icon={<EditorIcon name="dice" />}
            title={t('Add more events and pick one at random')}
            onClick={onRandom}
          >
            {t('Make it random')}
          </Button>
        )}
        <TestButton
          tooltip={t('Fire {event} in your game now, with these settings', { event: name })}
          onTest={() => onTest(command.id, draft.commandParams)}
        />
      </Line>
      {list && <Note icon={<EditorIcon name="gift" />}>{t('Also triggered by {list}', { list })}</Note>}
      {description && (
        <p className={styles.description} title={description}>
          {description}
        </p>
      )}
      <div>
        <ParamRows
          fields={fields}
          values={draft.commandParams}
          base={edited.includes('commandParams') ? baseParams : undefined}
          onChange={(commandParams) => update({ commandParams })}
        />
        {fields.some(({ type = '' }) => TEXT_TYPES.includes(type)) && (
          <Note>
            {t("Use {nickname} or {username} for the viewer's name", {
              nickname: '{nickname}',
              username: '{username}',
            })}
          </Note>
        )}
        <Timing {...pane} />
      </div>
    </>
  );
}
