/*
 * Lets a game's goal run one of that game's commands, and edits how often and with which
 * parameters. The parent owns the stored event and gets a full event, or null for none; local
 * state covers just the switch and the open picker. Switching on opens the picker, a pick stores
 * an event, and ChosenEvent then replaces the button and edits that event. The command itself is
 * looked up from the stored event on each render, so an event that no longer matches a command can
 * still be shown and replaced.
 */
import type { Ref } from 'react';
import { useRef, useState } from 'react';
import { useGameCommands } from '#launcher/data/games.ts';
import {
  commandDefaults,
  commandFields,
  fieldValue,
} from '#launcher/features/pickers/commands/command-params.ts';
import { FieldControl, fieldLabel } from '#launcher/features/pickers/commands/field-control.tsx';
import { commandName } from '#launcher/features/rules/mapping-words.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { CatalogGame, GameCommand } from '#shared/games/catalogue.ts';
import type { LikeGoalEvent } from '#shared/stream-overlays/goal.ts';
import { LIKE_GOAL_LIMITS } from '#shared/stream-overlays/limits.ts';
import { commandOfEvent, isSensitiveCommand } from '../goal-editing.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './event.module.css';
import { EventPicker } from './event-picker.tsx';

interface Props {
  game: CatalogGame;
  event: LikeGoalEvent | null;
  onChange: (event: LikeGoalEvent | null) => void;
}

/** The game command that runs each time a game's own goal is reached. */
export function EventSection({ game, event, onChange }: Props) {
  const t = useT();
  const commands = useGameCommands(game.id).data;
  // Switched on, but nothing is stored until a command is picked.
  const [isWanted, setWanted] = useState(false);
  // Kept apart from `isWanted` so that closing the picker without a pick leaves the switch on and
  // the "Pick an event" button in place.
  const [isPicking, setPicking] = useState(false);
  // Shared by two buttons: "Pick an event" while no event is stored and "Change" once there is
  // one. Their conditions exclude each other, so the ref points to whichever is mounted and focus
  // returns there.
  const opener = useRef<HTMLButtonElement>(null);
  // Undefined both without an event and when no command matches it. The second case still shows
  // the card, with the stored code as its name.
  const command = event ? commandOfEvent(commands, event) : undefined;

  // Switching off drops the whole event with its count and parameters, so switching on again
  // starts from the defaults.
  function switchTo(on: boolean): void {
    // Has to be cleared along with the event, because the switch shows as on while either of the
    // two is set.
    setWanted(on);
    setPicking(on);
    if (!on) onChange(null);
  }

  // Replaces the stored event. The parameters start from the defaults of the picked command, since
  // the old ones belong to the previous pick, but the count is carried over: an event that ran 3
  // times still runs 3 times after a change. A first pick takes the default count.
  function pick(picked: GameCommand): void {
    setPicking(false);
    onChange({
      commandId: picked.id,
      commandCode: picked.code,
      commandParams: commandDefaults(picked),
      times: event?.times ?? LIKE_GOAL_LIMITS.times.default,
    });
  }

  // An event that was stored earlier turns the switch on by itself, although `isWanted` starts as
  // false.
  return (
    <div className={styles.section}>
      <Switch
        label={t('Run a game event too')}
        detail={t('Each time the goal is reached, while {game} is your live game', { game: game.name })}
        on={isWanted || event !== null}
        onChange={switchTo}
      />
      {event && (
        <ChosenEvent
          {...{ game, event, command, onChange }}
          changeRef={opener}
          onPick={() => setPicking(true)}
        />
      )}
      {isWanted && !event && (
        <Button
          ref={opener}
          icon={<OvlIcon name="plus" />}
          aria-haspopup="dialog"
          onClick={() => setPicking(true)}
        >
          {t('Pick an event')}
        </Button>
      )}
      {isPicking && (
        <EventPicker
          gameName={game.name}
          commands={commands}
          chosenId={command?.id ?? null}
          onPick={pick}
          onClose={() => setPicking(false)}
          returnFocus={() => opener.current?.focus()}
        />
      )}
    </div>
  );
}

/**
 * Narrows `event` to a stored one, so the handlers can spread it without a null check.
 * EventSection renders the card only when that holds.
 */
interface ChosenProps extends Props {
  event: LikeGoalEvent;
  /** Absent once the command has left the game. */
  command: GameCommand | undefined;
  changeRef: Ref<HTMLButtonElement>;
  onPick: () => void;
}

/**
 * Each edit sends the complete event with one part replaced, because `onChange` takes an event and
 * not a patch. Leaving out the spread would lose the command or the other parameters.
 */
function ChosenEvent({ game, event, command, changeRef, onPick, onChange }: ChosenProps) {
  const t = useT();
  const tCatalog = useTCatalog();
  const { min, max } = LIKE_GOAL_LIMITS.times;
  // The parameter keys include the command id, so a change of command mounts new controls even if
  // both commands have a field of the same name. With the name alone, React would keep the old
  // control and its inner state.
  return (
    <>
      <div className={styles.card}>
        <Art className={styles.art} src={squareArt(game)} name={game.name} />
        <div className={styles.words}>
          <p>
            <b>{command ? commandName(command, tCatalog) : event.commandCode}</b>
            {command?.category && ` · ${tCatalog(command.category)}`}
          </p>
          <small>
            {command
              ? command.description && tCatalog(command.description)
              : t('This event is no longer in the game. Pick another.')}
          </small>
        </div>
        <Button ref={changeRef} size="small" aria-haspopup="dialog" onClick={onPick}>
          {t('Change')}
        </Button>
      </div>
      {command && isSensitiveCommand(command) && (
        <SmallPrint tone="warn">
          {t(
            "This is a harsh event: it can set the streamer back a lot. Pick it only if you're happy for likes to do that.",
          )}
        </SmallPrint>
      )}
      <Field label={t('How many times it runs')}>
        <Stepper
          commitOnLeave
          min={min}
          max={max}
          suffix="×"
          lessLabel={t('Fewer times')}
          moreLabel={t('More times')}
          value={event.times}
          onChange={(times) => onChange({ ...event, times })}
        />
      </Field>
      {commandFields(command).map((field) => (
        <Field key={`${event.commandId}:${field.name}`} label={fieldLabel(field, tCatalog)}>
          <FieldControl
            field={field}
            value={fieldValue(event.commandParams, field)}
            onChange={(value) =>
              onChange({ ...event, commandParams: { ...event.commandParams, [field.name]: value } })
            }
          />
        </Field>
      ))}
    </>
  );
}
