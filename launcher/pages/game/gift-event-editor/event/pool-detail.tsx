/*
 * Shows a pool of events and lets the user set how many are drawn, whether the chances are equal,
 * and each event's weight and parameters. The pool comes in from the draft, and each change goes
 * back as a whole new pool through `poolPatch`; only the open row is local state. A test roll uses
 * the same pool, passing through `rollTest` to the caller's `onTest` once for each event drawn.
 * Timing is edited on the draft itself, beside the pool.
 */
import { useState } from 'react';
import { commandFields } from '#launcher/features/pickers/commands/command-params.ts';
import { CommandTag } from '#launcher/features/pickers/commands/command-row.tsx';
import { commandName, paramSummary } from '#launcher/features/rules/mapping-words.ts';
import { IconButton } from '#launcher/kit/button.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import { EVENT_POOL_LIMITS } from '#shared/rules/event-pool.ts';
import type { DraftPool } from '../draft/event-pool-drafts.ts';
import { eventPoolChances, poolPatch } from '../draft/event-pool-drafts.ts';
import { EditorIcon } from '../icons.ts';
import type { PaneProps } from '../pane.tsx';
import { EditedTag, FormRow, Line } from '../pane.tsx';
import { DetailHead, ParamRows } from './detail-parts.tsx';
import styles from './event.module.css';
import { drawable, rollTest } from './roll-test.ts';
import type { TestEvent } from './test-button.tsx';
import { TestButton } from './test-button.tsx';
import { Timing } from './timing.tsx';

type PoolEvent = DraftPool['events'][number];

/**
 * Expects a `pick` already limited to the size of the mix. A gift trigger with 4 events and a pick
 * of 2 reads "Each gift picks 2 different ones of these 4 at random." With no event or just one
 * there is nothing to choose between, so the text asks for more.
 */
function leadSentence(count: number, pick: number, isGift: boolean, t: Translate): string {
  if (count < 2) {
    return isGift
      ? t('Tick more events on the left. Each gift then picks one of them at random.')
      : t('Tick more events on the left. Each time, one of them is picked at random.');
  }
  if (pick === 1) {
    return isGift
      ? t('Each gift picks 1 of these {count} at random.', { count })
      : t('Each time, 1 of these {count} is picked at random.', { count });
  }
  return isGift
    ? t('Each gift picks {pick} different ones of these {count} at random.', { pick, count })
    : t('Each time, {pick} different ones of these {count} are picked at random.', { pick, count });
}

interface Props extends PaneProps {
  pool: DraftPool;
  commands: readonly GameCommand[];
  onTest: TestEvent;
}

/** A random choice of events: how many are drawn, how likely each is, and their parameters. */
export function PoolDetail({ pool, commands, onTest, ...pane }: Props) {
  const t = useT();
  const tCatalog = useTCatalog();
  // Holds a command id, not a position, so the right row stays open when an event above it is
  // removed. One value also means that opening a row closes the one before.
  const [openId, setOpenId] = useState<string | null>(null);
  const { events, weighted } = pool;
  const count = events.length;
  // Drawing all the events would leave nothing to chance, so the most is one fewer: 5 events allow
  // 4, and 2 allow 1. The floor of 1 keeps the stepper's maximum from falling below its minimum
  // when there is a single event.
  const pickMax = Math.max(1, count - 1);
  // Taking events out can leave the stored number too high: a pick of 4 with 3 events left counts
  // as 2. This limits what is shown and rolled, and doesn't write to the draft.
  const pick = Math.min(pool.pick, pickMax);
  const isGift = pane.draft.trigger === 'gift';
  // `drawable` keeps the events in order, and the rows below read `chances[index]`, so both lists
  // must stay in step.
  const chances = eventPoolChances(drawable(pool));
  // An event whose command isn't in this list still gets a row, under its bare id, so that it can
  // be removed. A test roll leaves it out.
  const enabled = commands.filter((command) => command.enabled);
  // Merges into the pool of this render. Two calls before the next render would both start from
  // the same pool, and the second would lose the first one's change, so fields that change
  // together belong in one patch.
  const change = (patch: Partial<DraftPool>) => pane.update(poolPatch({ ...pool, ...patch }));
  // Rolls with the limited `pick`, not the stored one. The map does two jobs in `rollTest`: its
  // keys say which events may be drawn, and its names go into the success message.
  const roll = () =>
    rollTest(
      { ...pool, pick },
      new Map(enabled.map((command) => [command.id, commandName(command, tCatalog)])),
      onTest,
    );

  return (
    <>
      <DetailHead
        icon="dice"
        title={t('Random event')}
        tags={
          <>
            <CommandTag>{tCount(count, '{count} event', '{count} events')}</CommandTag>
            {pane.edited.includes('eventPool') && <EditedTag />}
          </>
        }
      />
      {count > 1 && (
        <Line>
          <TestButton
            label={t('Test a roll')}
            tooltip={t('Roll once and fire what it picks in your game now')}
            icon={<EditorIcon name="dice" />}
            onTest={roll}
            showsNote
          />
        </Line>
      )}
      <p className={styles.description}>{leadSentence(count, pick, isGift, t)}</p>
      <div>
        <FormRow
          label={isGift ? t('Events per gift') : t('Events each time')}
          hint={count < 3 && t('Mix in 3 or more to pick several')}
          inline
        >
          <Stepper
            label={t('Events picked each time')}
            min={1}
            max={pickMax}
            disabled={count < 3}
            value={pick}
            onChange={(number) => change({ pick: number })}
            commitOnLeave
          />
        </FormRow>
        <FormRow
          label={t('Chances')}
          hint={
            weighted ? t('Drag a slider to make an event more or less likely') : t('Every event is as likely')
          }
          inline
        >
          <Segmented
            label={t('Chances')}
            size="small"
            options={[
              { value: 'equal', label: t('Equal') },
              { value: 'custom', label: t('Custom') },
            ]}
            value={weighted ? 'custom' : 'equal'}
            onChange={(value) => change({ weighted: value === 'custom' })}
          />
        </FormRow>
        <ul className={styles.mix} aria-label={t('Events in the mix')}>
          {events.map((event, index) => (
            <PoolItem
              key={event.commandId}
              event={event}
              command={enabled.find(({ id }) => id === event.commandId)}
              chance={count > 1 ? t('{value}%', { value: chances[index] ?? 0 }) : null}
              weighted={weighted}
              isOpen={openId === event.commandId}
              onToggle={() => setOpenId(openId === event.commandId ? null : event.commandId)}
              onChange={(patch) => change({ events: events.with(index, { ...event, ...patch }) })}
              onRemove={() => change({ events: events.toSpliced(index, 1) })}
            />
          ))}
        </ul>
        <Timing {...pane} />
      </div>
    </>
  );
}

interface ItemProps {
  event: PoolEvent;
  command: GameCommand | undefined;
  /** Null for a pool's only event. */
  chance: string | null;
  /**
   * The slider needs this and a `chance`. A rounded "0%" is still a non-empty string, so an
   * unlikely event keeps its slider.
   */
  weighted: boolean;
  isOpen: boolean;
  onToggle: () => void;
  /**
   * Takes just the changed fields; PoolDetail lays them over the event at this row's position and
   * leaves the other events as they are.
   */
  onChange: (patch: Partial<PoolEvent>) => void;
  /**
   * The button for this is disabled while `chance` is null, so the last event can't be removed
   * here and the pool never becomes empty.
   */
  onRemove: () => void;
}

function PoolItem({ event, command, chance, weighted, isOpen, onToggle, onChange, onRemove }: ItemProps) {
  const t = useT();
  const tCatalog = useTCatalog();
  // Without an enabled command there is no name to translate, so the id stands in, also in the
  // labels of the remove button and the slider.
  const name = command ? commandName(command, tCatalog) : event.commandId;
  // With no fields, the name button is disabled and has no settings line, as there would be
  // nothing to open.
  const fields = commandFields(command);
  // `paramSummary` takes the parameters as JSON text, while the draft holds them as an object. An
  // empty summary falls back to the word "Settings" in the row.
  const summary = command && paramSummary(command, JSON.stringify(event.params), tCatalog).join(' · ');
  return (
    <li>
      <div className={styles.mixRow}>
        <button
          type="button"
          className={styles.mixName}
          disabled={!fields.length}
          aria-expanded={isOpen}
          onClick={onToggle}
        >
          <b className="ellipsis">{name}</b>
          {fields.length > 0 && (
            <small>
              <span className="ellipsis">{isOpen ? t('Hide settings') : summary || t('Settings')}</span>
              <EditorIcon name={isOpen ? 'up' : 'down'} size={14} />
            </small>
          )}
        </button>
        <strong title={t('Chance to be picked')}>{chance ?? '–'}</strong>
        <IconButton
          label={t('Remove {event}', { event: name })}
          title={chance ? t('Remove') : t('Use Back to one event to leave random mode')}
          look="ghost"
          size="small"
          disabled={!chance}
          onClick={onRemove}
        >
          <EditorIcon name="close" />
        </IconButton>
      </div>
      {weighted && chance && (
        <Range
          label={t('Chance for {event}', { event: name })}
          valueText={chance}
          {...EVENT_POOL_LIMITS.weight}
          value={event.weight}
          onChange={(weight) => onChange({ weight })}
        />
      )}
      {isOpen && (
        <ParamRows fields={fields} values={event.params} onChange={(params) => onChange({ params })} />
      )}
    </li>
  );
}
