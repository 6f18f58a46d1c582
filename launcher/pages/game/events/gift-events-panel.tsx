/*
 * Draws the list of gift events with its heading, its empty state and the question asked before a
 * deletion. `GiftEventsPanel` holds the id being asked about and the focus targets, while
 * `EventList` turns the controller's data into rows. Data flows down from `ctl`, and each row gets
 * only the values looked up for it. User actions come back up through one memoised `actions`
 * object, whose identity has to stay the same between renders or the memoised rows all render
 * again.
 */
import { useCallback, useId, useMemo, useRef, useState } from 'react';
import { giftOf, useDescribe } from '#launcher/features/rules/mapping-words.ts';
import { QgConfirm } from '#launcher/kit/dialog/dialog.tsx';
import { useFirstScreenful } from '#launcher/kit/lists/use-first-screenful.ts';
import { useScrollToRow } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import type { TriggerMapping } from '#shared/rules/trigger-mapping.ts';
import { KeyboardDispatchError } from '../keyboard-dispatch-error.tsx';
import type { GamePageController } from '../use-game-page-controller.ts';
import { EmptyEvents } from './empty-events.tsx';
import styles from './gift-events-panel.module.css';
import rowStyles from './mapping-row.module.css';
import type { MappingRowActions } from './mapping-row.tsx';
import { QgMappingRow } from './mapping-row.tsx';
import { PanelHead } from './panel-head.tsx';
import type { PanelView } from './panel-switch.tsx';
import { ROW_HEIGHT, RowList } from './row-list.tsx';
import { useFocusAfterDelete } from './use-focus-after-delete.ts';
import { useMappingDrag } from './use-mapping-drag.ts';
import { useTestToasts } from './use-test-toasts.ts';

export { PanelSwitch } from './panel-switch.tsx';

/**
 * `ctl` carries the page's data and handlers, so little state is kept in this panel.
 */
interface Props {
  ctl: GamePageController;
  onView: (view: PanelView) => void;
}

/** The streamer's gift events for this game and platform. */
export function GiftEventsPanel({ ctl, onView }: Props) {
  const t = useT();
  const { page, data, engine } = ctl;
  const { visibleMappings } = data;
  const describe = useDescribe({ ...ctl.data, isKeyboard: ctl.engine.isKeyboard });
  // Holds the id rather than the mapping, so the question shows the mapping's current wording if
  // it changes while the dialog is open.
  const [askedId, setAskedId] = useState<string | null>(null);
  // The question ends with its gift event.
  const asked = visibleMappings.find(({ id }) => id === askedId);
  // Ends up in the `actions` object of `EventList`. Without `useCallback` each render here would
  // make a new function, and with it new props for every row.
  const askDelete = useCallback(({ id }: TriggerMapping) => setAskedId(id), []);
  // The fallback focus target; `tabIndex={-1}` on the section lets a script focus it without
  // adding a tab stop.
  const panelRef = useRef<HTMLElement>(null);
  const addRef = useRef<HTMLButtonElement>(null);
  // The target is passed as a function because both refs are still null during the first render
  // and are filled in later.
  const noteDeleted = useFocusAfterDelete(visibleMappings, () => addRef.current ?? panelRef.current);
  useTestToasts(visibleMappings, ctl.mappings.mappingTestStates, describe);

  return (
    <section ref={panelRef} className={styles.panel} aria-label={t('Gift events')} tabIndex={-1}>
      <PanelHead ctl={ctl} onView={onView} addRef={addRef} />
      {engine.isKeyboard && <KeyboardDispatchError gameId={page.game.id} />}
      {visibleMappings.length ? (
        <EventList ctl={ctl} describe={describe} onAskDelete={askDelete} />
      ) : (
        <EmptyEvents ctl={ctl} />
      )}
      {asked && (
        <QgConfirm
          title={t('Delete this gift event?')}
          confirmLabel={t('Delete')}
          onClose={() => setAskedId(null)}
          onConfirm={() => {
            // Noted before the deletion starts, so that the hook already knows the id when the row
            // drops out of `visibleMappings`.
            noteDeleted(asked.id);
            return ctl.mappings.handleDeleteMapping(asked.id);
          }}
        >
          <strong className={styles.subject}>{describe(asked)}</strong>
          {t("Its gift, event and sound settings are removed. This can't be undone.")}
        </QgConfirm>
      )}
    </section>
  );
}

interface ListProps {
  ctl: GamePageController;
  /**
   * Comes from the parent so that the question, the test messages and the drag announcements word
   * a gift event alike.
   */
  describe: (mapping: TriggerMapping) => string;
  onAskDelete: (mapping: TriggerMapping) => void;
}

/**
 * Looks up each row's gift, command, sound and test state here instead of handing the maps down.
 * When one test state changes, only that row gets a changed prop.
 */
function EventList({ ctl, describe, onAskDelete }: ListProps) {
  const t = useT();
  const { page, data, engine, mappings, share, keyboard } = ctl;
  const { visibleMappings, giftsById, commandsById, audioUploadsById } = data;
  // Split per row below. While row A counts from 3 to 2, A gets a new `countdown`, but the others
  // keep `null` and `isOtherCounting` true, so they don't render on each tick.
  const { keyboardTestCountdown: countdown } = keyboard;
  const hintId = useId();
  const listRef = useRef<HTMLUListElement>(null);
  // Rows are drawn from `shown`, but dragging and the `draggable` flag use the full
  // `visibleMappings`, so the order is worked out over the whole list.
  const shown = useFirstScreenful(visibleMappings, ROW_HEIGHT.min);
  useScrollToRow(listRef, shown, mappings.wantedRows, () => mappings.showRows(null));
  const { handlers: sort, announcement } = useMappingDrag({
    visibleMappings,
    gameId: page.game.id,
    platform: page.platform,
    describe,
  });

  // These wrappers keep one identity across renders, which the `useMemo` below needs in order to
  // return the same object.
  const edit = useStableCallback(mappings.handleEditMapping);
  const toggle = useStableCallback(mappings.handleToggleEnabled);
  const test = useStableCallback(mappings.handleTestMapping);
  // Waits for the copy because its id is needed to bring its row into view. Without a copy the
  // list stays where it is.
  const duplicate = useStableCallback(async (mapping: TriggerMapping) => {
    const copy = await mappings.handleDuplicateMapping(mapping);
    if (copy) mappings.showRow(copy.id);
  });
  // `sort` and `onAskDelete` aren't wrapped here, so they must already be stable when they arrive.
  // One unstable entry is enough to rebuild the object for all rows.
  const actions = useMemo<MappingRowActions>(
    () => ({
      edit,
      sort,
      toggle,
      test,
      duplicate,
      askDelete: onAskDelete,
    }),
    [edit, sort, toggle, test, duplicate, onAskDelete],
  );

  // The captions are hidden from screen readers because the row's controls carry their own labels.
  // The `hidden` hint can still be read through `aria-describedby`. The live region stays mounted
  // even when empty, since text put into an existing region is announced more reliably.
  return (
    <>
      <div className={rowStyles.captions} aria-hidden>
        <span className="ellipsis">{t('When viewers send')}</span>
        <span className="ellipsis">
          {engine.isKeyboard ? t('This key is pressed') : t('This happens in game')}
        </span>
        <span className="ellipsis">{t('Sound')}</span>
        <span className="ellipsis">
          <span>{t('On')}</span>
          <span>{t('Test')}</span>
        </span>
      </div>
      <RowList
        listRef={listRef}
        rows={shown.map((mapping) => (
          <QgMappingRow
            key={mapping.id}
            mapping={mapping}
            platform={page.platform}
            isKeyboard={engine.isKeyboard}
            draggable={visibleMappings.length > 1}
            isJustImported={share.importedIds.has(mapping.id)}
            test={mappings.mappingTestStates.get(mapping.id)}
            countdown={countdown?.mappingId === mapping.id ? countdown.secondsLeft : null}
            isOtherCounting={countdown !== null && countdown.mappingId !== mapping.id}
            gift={giftOf(mapping, giftsById)}
            command={commandsById.get(mapping.commandId ?? '')}
            audio={audioUploadsById.get(mapping.audioUploadId ?? '')}
            moveHintId={hintId}
            actions={actions}
          />
        ))}
      />
      <p id={hintId} hidden>
        {t('Use the arrow keys to move a gift event up or down.')}
      </p>
      <p className="visually-hidden" aria-live="polite">
        {announcement}
      </p>
    </>
  );
}
