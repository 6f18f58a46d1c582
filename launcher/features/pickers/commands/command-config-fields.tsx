/*
 * Draws a controlled form for a game, one of its commands, that command's parameters and the
 * timing. No part stores the value: each sends up a patch, which is merged into the owner's value
 * and passed to onChange. The outer boundary covers the loading of the game picker, the inner one
 * that of the commands, so the picker stays usable while commands load. The inner one is keyed by
 * game, so another game discards the search, the folds and the remembered first choice of the
 * section below.
 */
import { useGames, useUserGames } from '#launcher/data/games.ts';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { useT } from '#launcher/kit/text.ts';
import { TRIGGER_MAPPING_LIMITS } from '#shared/rules/trigger-mapping.ts';
import styles from './command-config.module.css';
import { CommandsBoundary } from './command-list.tsx';
import { CommandSection } from './command-section.tsx';
import type { CommandConfigValue, CommandTiming } from './config-value.ts';

interface Props<V> {
  /** Members of the owner's own are carried along. */
  value: V;
  /**
   * Receives the whole value, never just the changed part.
   */
  onChange: (value: V) => void;
  gameOptions?: 'active-only' | 'library';
  activeGameId?: string | null;
  showGamePicker?: boolean;
  showRecurrenceDelay?: boolean;
  disabled?: boolean;
  /** Once a command is chosen, the list folds into one line. */
  collapsibleBrowser?: boolean;
}

/** A game's command with its parameters, for rules outside the game's own page. It loads and fails by itself. */
export function CommandConfigFields<V extends CommandConfigValue>(props: Props<V>) {
  const { value, onChange, gameOptions = 'active-only', activeGameId = null, disabled } = props;
  const { showGamePicker, showRecurrenceDelay = true, collapsibleBrowser } = props;
  const { gameId, commandId, commandParams } = value;
  const t = useT();
  // Spreads over the value of the current render, which keeps the owner's extra members. The owner
  // has to hand the result back before the next change, or that change builds on the old value.
  const update = (patch: Partial<CommandConfigValue>) => onChange({ ...value, ...patch });
  // Built here because it has two places: below the hint when no game is set, and inside the
  // command section, which hides it while a folding list is open.
  const footer = showRecurrenceDelay && (
    <RecurrenceDelayFields timing={value} onChange={update} disabled={disabled} />
  );
  return (
    <div className={styles.form}>
      <CommandsBoundary>
        {showGamePicker && (
          <GamePicker
            {...{ gameId, gameOptions, activeGameId, disabled }}
            onChange={(id) => update({ gameId: id, commandId: null, commandParams: {} })}
          />
        )}
        {gameId === null ? (
          <>
            <p className={styles.hint}>{t('No commands available for this game.')}</p>
            {footer}
          </>
        ) : (
          <CommandsBoundary key={gameId}>
            <CommandSection
              gameId={gameId}
              choice={{ commandId, commandParams }}
              onChange={update}
              collapsible={collapsibleBrowser}
              disabled={disabled}
              footer={footer}
            />
          </CommandsBoundary>
        )}
      </CommandsBoundary>
    </div>
  );
}

interface GamePickerProps {
  gameId: string | null;
  gameOptions: 'active-only' | 'library';
  activeGameId: string | null;
  disabled?: boolean;
  onChange: (gameId: string) => void;
}

function GamePicker({ gameId, gameOptions, activeGameId, disabled, onChange }: GamePickerProps) {
  const t = useT();
  const games = useGames().data;
  const library = useUserGames().data;
  // A game that the catalogue doesn't have is shown by its id.
  const nameOf = (id: string) => games.find((game) => game.id === id)?.name ?? id;
  // The library is sorted into a copy, since the array belongs to the loaded data. Otherwise the
  // list holds the active game alone, or nothing, and an empty list disables the select.
  const ids =
    gameOptions === 'library'
      ? library.toSorted((a, b) => a.sortOrder - b.sortOrder).map((entry) => entry.gameId)
      : [activeGameId].filter((id) => id !== null);
  // With no game set this equals the active game, so the hint about being live appears only for a
  // chosen game that isn't the active one.
  const shownId = gameId ?? activeGameId;
  return (
    <Field
      label={t('Game')}
      hint={shownId !== activeGameId && t("Only fires while you're live with this game.")}
    >
      <Select
        options={ids.map((id) => ({ value: id, label: nameOf(id) }))}
        // The active game only stands in as the placeholder, so that it can still be chosen.
        value={gameId}
        placeholder={shownId ? nameOf(shownId) : t('— Select —')}
        disabled={disabled || ids.length === 0}
        onChange={onChange}
      />
    </Field>
  );
}

interface TimingProps {
  timing: CommandTiming;
  /**
   * Gets one member at a time, so changing the delay leaves the recurrence alone.
   */
  onChange: (patch: Partial<CommandTiming>) => void;
  disabled?: boolean;
}

function RecurrenceDelayFields({ timing, onChange, disabled }: TimingProps) {
  const t = useT();
  // Props shared by both number inputs: the limits of the named member, its current value and
  // whole numbers only.
  const entry = (name: keyof CommandTiming) => ({
    ...TRIGGER_MAPPING_LIMITS[name],
    disabled,
    value: timing[name],
    whole: true,
    onChange: (number: number) => onChange({ [name]: number }),
    // The value has no empty state, so an emptied input stores the lower limit until a number is
    // typed.
    onEmpty: () => onChange({ [name]: TRIGGER_MAPPING_LIMITS[name].min }),
  });
  return (
    <div className={styles.grid}>
      <Field label={t('Recurrence')} hint={t('How many times the event fires')}>
        <NumberInput {...entry('recurrence')} suffix={t('x')} />
      </Field>
      <Field label={t('Delay')} hint={t('Wait before firing')}>
        <NumberInput {...entry('delayMs')} step={100} suffix={t('ms')} />
      </Field>
    </div>
  );
}
