/*
 * Renders one gift event as a list item with a grip, a trigger pill, an event pill, a sound button
 * and the row's actions. The row works out its names once and hands them to its parts, so the
 * visible text and the spoken labels agree. It is memoised and compares its props one by one, so
 * the parent has to pass unchanged objects for unchanged rows. Clicks go through `actions`, which
 * takes the mapping as an argument and so can serve all rows.
 */
import { memo } from 'react';
import {
  commandName,
  isUnavailableGift,
  keysOf,
  poolOf,
  useTriggerName,
} from '#launcher/features/rules/mapping-words.ts';
import { Wire } from '#launcher/features/rules/wire.tsx';
import { GripGlyph } from '#launcher/kit/icons/game-icons.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import type { SortHandlers } from '#launcher/kit/lists/use-sortable.ts';
import { sortableRow } from '#launcher/kit/lists/use-sortable.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { AudioUpload, GameCommand, Gift } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import type { EventSection } from '../gift-event-editor/props.ts';
import { EventPill, GiftPill } from './mapping-pills.tsx';
import styles from './mapping-row.module.css';
import { RowActions } from './row-actions.tsx';
import type { MappingTestState } from './use-mapping-tests.ts';

/** Stable callbacks shared by all rows, so that memoised rows don't render again. */
export interface MappingRowActions {
  /**
   * `section` names the part of the editor to open; the row passes "trigger", "event" or "audio",
   * depending on what was clicked.
   */
  edit: (mapping: TriggerMapping, section: EventSection) => void;
  /**
   * Spread onto each grip button. It takes no mapping like its neighbours; the row's id is put on
   * the list item by `sortableRow`.
   */
  sort: SortHandlers;
  toggle: (mapping: TriggerMapping) => void;
  test: (mapping: TriggerMapping) => void;
  duplicate: (mapping: TriggerMapping) => void;
  askDelete: (mapping: TriggerMapping) => void;
}

export interface MappingRowProps {
  mapping: TriggerMapping;
  platform: LivePlatform;
  isKeyboard: boolean;
  draggable: boolean;
  isJustImported: boolean;
  /**
   * Undefined as long as the controller holds no test state for this id.
   */
  test: MappingTestState | undefined;
  /** Seconds until this row's keys are pressed. */
  countdown: number | null;
  /** Another row is counting down; only one key test runs at a time. */
  isOtherCounting: boolean;
  gift: Gift | undefined;
  /**
   * Undefined when the rule has no command, but also when its id isn't among the known commands.
   */
  command: GameCommand | undefined;
  audio: AudioUpload | undefined;
  /**
   * The id of one hidden hint in the list, which all grips share.
   */
  moveHintId: string;
  actions: MappingRowActions;
}

/** One gift event as a sentence: what viewers send, what happens, with which sound. */
export const QgMappingRow = memo(function QgMappingRow(props: MappingRowProps) {
  const { mapping, platform, isKeyboard, gift, command, audio, actions } = props;
  const t = useT();
  const tCatalog = useTCatalog();
  const triggerName = useTriggerName()(mapping, gift);
  const isUnavailable = isUnavailableGift(mapping, gift);
  // Left empty for other games, which makes `EventPill` show the event's name instead of keys.
  const keys = isKeyboard ? keysOf(mapping) : [];
  // For command games this goes by the stored id, not by whether `command` was found.
  const hasEvent = isKeyboard ? keys.length > 0 : Boolean(mapping.commandId);

  // The checks run from the least to the most specific: keys, no command, a single command, then a
  // pool. `command` must be checked before `commandName` reads it.
  function eventName(): string {
    if (isKeyboard) return keys.join(' + ') || t('No keybind');
    if (!command) return t('No event');
    const name = commandName(command, tCatalog);
    const pool = poolOf(mapping);
    if (!pool) return name;
    // With a total of 4 and a pick of 1 this gives "Gulls or 3 more"; with a pick of 2 it gives "2
    // random events", as no single name would fit.
    return pool.pick === 1
      ? t('{event} or {count} more', { event: name, count: pool.total - 1 })
      : t('{count} random events', { count: pool.pick });
  }
  const event = eventName();
  // Labels the grip and is passed on to `RowActions`, so that buttons which look alike in each row
  // can be told apart by a screen reader.
  const name = `${triggerName} → ${event}`;
  // Returns the click handler for a section. It is new on each render, which is harmless because
  // it stays inside this row.
  const opener = (section: EventSection) => () => actions.edit(mapping, section);

  // The empty span holds the grip's place among the item's children when there is nothing to
  // reorder. `RowActions` gets all props first and the derived values after them, so the derived
  // ones would win if a name were ever shared.
  return (
    <li
      className={cx(styles.row, props.isJustImported && styles.imported)}
      data-mapping-id={mapping.id}
      {...sortableRow(mapping.id)}
    >
      {props.draggable ? (
        <button
          type="button"
          className={styles.grip}
          data-grip
          title={t('Drag to reorder, or use the arrow keys')}
          aria-label={t('Move {name}', { name })}
          aria-describedby={props.moveHintId}
          {...actions.sort}
        >
          <GripGlyph />
        </button>
      ) : (
        <span />
      )}
      <GiftPill
        mapping={mapping}
        gift={gift}
        platform={platform}
        triggerName={triggerName}
        isUnavailable={isUnavailable}
        isJustImported={props.isJustImported}
        onOpen={opener('trigger')}
      />
      <Wire on={mapping.enabled} />
      <EventPill
        mapping={mapping}
        command={command}
        isKeyboard={isKeyboard}
        keys={keys}
        name={event}
        hasEvent={hasEvent}
        onOpen={opener('event')}
      />
      <SoundCell audio={audio} volume={mapping.volume} onOpen={opener('audio')} />
      <RowActions {...props} name={name} hasEvent={hasEvent} isUnavailable={isUnavailable} />
    </li>
  );
});

interface SoundCellProps {
  audio: AudioUpload | undefined;
  volume: number | undefined;
  onOpen: () => void;
}

/**
 * An unset volume counts as 1, which is shown as 100%.
 */
function SoundCell({ audio, volume = 1, onOpen }: SoundCellProps) {
  const t = useT();
  // Rounded because the product can be slightly off: 0.29 * 100 gives 28.999999999999996, shown as
  // 29.
  const percent = t('Volume {percent}%', { percent: Math.round(volume * 100) });
  // The label replaces the button's inner text for screen readers, so it has to repeat both the
  // file name and the volume.
  return (
    <button
      type="button"
      className={styles.sound}
      title={t('Edit audio')}
      aria-label={audio ? `${audio.originalName}, ${percent}` : t('Add sound')}
      onClick={onOpen}
    >
      <QlIcon name={audio ? 'music' : 'plus'} size={16} />
      <span>
        {audio ? (
          <>
            <strong className="ellipsis">{audio.originalName}</strong>{' '}
            <small className="ellipsis">{percent}</small>
          </>
        ) : (
          <small className="ellipsis">{t('Add sound')}</small>
        )}
      </span>
    </button>
  );
}
