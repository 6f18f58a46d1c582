/*
 * Lists the triggers of the active platform and opens a sheet to add or edit one, or a question
 * before deleting. The full list from the config stays the base for lookups, limits and writes,
 * and the filtered list is for display. Saving and removing each send a complete new array through
 * editWheel, so writing the filtered one would drop the other platforms' triggers. One piece of
 * state says which layer is open and for which trigger, so the sheet and the question can't show
 * together.
 */
import { useRef, useState } from 'react';
import { platformLabel, useActivePlatform } from '#launcher/data/live.ts';
import { Button } from '#launcher/kit/button.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useScrollToNewRows } from '#launcher/kit/lists/use-scroll-to-row.ts';
import { EmptyState } from '#launcher/kit/panel-states.tsx';
import { QuietConfirm } from '#launcher/kit/sheet/confirm.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { MuteWheelConfig, MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { editWheel } from '../draft.ts';
import { platformTriggers } from '../mute-wheel-editing.ts';
import { Section } from './parts.tsx';
import { keptTrigger, newTrigger } from './trigger-form.ts';
import { TriggerRow } from './trigger-row.tsx';
import { TriggerSheet } from './trigger-sheet.tsx';
import styles from './triggers.module.css';

/** Shows the active platform's triggers, and always writes those of all platforms. */
export function MwTriggersTab({ config: { triggers } }: { config: MuteWheelConfig }) {
  const t = useT();
  const platform = useActivePlatform();
  // A draft kept from an earlier visit reopens the sheet on the first render, with the trigger it
  // started from. The sheet picks up the edited form by itself.
  const [open, setOpen] = useState<{ layer: 'sheet' | 'confirm'; trigger: MuteWheelTrigger } | null>(
    keptTrigger.current && { layer: 'sheet', trigger: keptTrigger.current.original },
  );
  const shown = platformTriggers(triggers, platform);
  const list = useRef<HTMLUListElement>(null);
  useScrollToNewRows(list, shown, { takesFocus: true });
  // With 7 triggers in all and 4 shown, 3 are mentioned in the small print under the list.
  const elsewhere = triggers.length - shown.length;
  // The limit counts all platforms together, so adding can be blocked while the visible list is
  // short or empty.
  const isFull = triggers.length >= LIMITS.triggers;
  // Matches by id, because edited copies are different objects. It gives -1 for a trigger that
  // isn't saved yet, which is how save knows to append and why the sheet then gets no delete
  // button.
  const indexOf = (trigger: MuteWheelTrigger) => triggers.findIndex(({ id }) => id === trigger.id);
  const close = () => setOpen(null);

  // Also serves the switch in a row, which passes a copy with only enabled changed.
  function save(trigger: MuteWheelTrigger): void {
    // The check for a negative index is needed: with(-1, ...) counts from the end and would
    // overwrite the last trigger.
    const index = indexOf(trigger);
    editWheel({ triggers: index < 0 ? [...triggers, trigger] : triggers.with(index, trigger) });
    close();
  }

  // Runs only after the question is confirmed. Both the row and the sheet lead there by setting
  // the confirm layer.
  function remove(trigger: MuteWheelTrigger): void {
    editWheel({ triggers: triggers.filter(({ id }) => id !== trigger.id) });
    close();
  }

  // For usedGiftIds, flatMap turns a null giftId, or the trigger being edited, into an empty array
  // that disappears. A trigger's own gift is therefore not marked as taken while it is edited.
  // Gifts used on other platforms aren't counted either.
  return (
    <Section
      title={t('Triggers on {platform}', { platform: platformLabel(platform) })}
      count={shown.length}
      note={t(
        'Pick what your viewers do to spin a wheel: a gift, likes, a follow, a share or a chat command.',
      )}
      action={
        <Button
          size="small"
          icon={<PopIcon name="plus" />}
          disabled={isFull}
          title={isFull ? t("You've reached the trigger limit.") : undefined}
          onClick={() => setOpen({ layer: 'sheet', trigger: newTrigger(platform) })}
        >
          {t('Add trigger')}
        </Button>
      }
    >
      {shown.length === 0 ? (
        <EmptyState icon={<PopIcon name="gift" />} title={t('No triggers yet')}>
          {t('Until you add one, only the Test buttons spin the wheel.')}
        </EmptyState>
      ) : (
        <ul ref={list} className={styles.list}>
          {shown.map((trigger) => (
            <TriggerRow
              key={trigger.id}
              trigger={trigger}
              onToggle={(enabled) => save({ ...trigger, enabled })}
              onEdit={() => setOpen({ layer: 'sheet', trigger })}
              onDelete={() => setOpen({ layer: 'confirm', trigger })}
            />
          ))}
        </ul>
      )}
      {elsewhere > 0 && (
        <SmallPrint>
          {tCount(
            elsewhere,
            '{count} trigger for another platform is kept for when you stream there.',
            '{count} triggers for other platforms are kept for when you stream there.',
          )}
        </SmallPrint>
      )}
      {open?.layer === 'sheet' && (
        <TriggerSheet
          original={open.trigger}
          usedGiftIds={new Set(shown.flatMap(({ id, giftId }) => (id !== open.trigger.id && giftId) || []))}
          onSave={save}
          onDelete={indexOf(open.trigger) < 0 ? undefined : () => setOpen({ ...open, layer: 'confirm' })}
          onClose={close}
        />
      )}
      {open?.layer === 'confirm' && (
        <QuietConfirm
          icon="trash"
          tone="danger"
          danger
          title={t('Delete this trigger?')}
          lede={t("Viewers can't spin the wheel this way any more.")}
          confirmLabel={t('Delete')}
          onConfirm={() => remove(open.trigger)}
          onCancel={close}
        />
      )}
    </Section>
  );
}
