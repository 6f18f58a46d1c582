/*
 * Edits a single trigger in a sheet, for both adding and changing. The form holds the fields of
 * every trigger type, and triggerOf reduces it on each render to the trigger that would be saved.
 * That reduced trigger decides which number fields show and whether saving is possible, while the
 * inputs read and write the form. Unsaved edits are kept outside the component in keptTrigger, and
 * nothing reaches the config until onSave is called.
 */
import { useRef, useState } from 'react';
import { valueLabel } from '#launcher/data/live.ts';
import { useKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { TriggerFrame } from '#launcher/features/pickers/triggers/trigger-frame.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import type { MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_ACTIONS } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { textKey } from '#shared/text-key.ts';
import { ActionChip } from './action-chip.tsx';
import { ChoiceCards } from './parts.tsx';
import type { TriggerForm } from './trigger-form.ts';
import { formOf, keptTrigger, triggerOf } from './trigger-form.ts';

const LIKE_OPTIONS = [15, 30, 50, 100, 150, 200, 300, 500, 1000];

/**
 * Looked up by action for the cards below, so each entry of MUTE_WHEEL_ACTIONS needs a note here.
 */
const ACTION_NOTES = {
  mute: textKey('Spins the mute wheel and adds the result to your timer.'),
  demute: textKey('Spins the demute wheel and takes the result off your timer.'),
  unmute: textKey('Clears whatever is left of your timer. No spin.'),
};

interface Props {
  original: MuteWheelTrigger;
  usedGiftIds: ReadonlySet<string>;
  onSave: (trigger: MuteWheelTrigger) => void;
  /** Omitted for a new trigger. */
  onDelete?: () => void;
  onClose: () => void;
}

export function TriggerSheet({ original, usedGiftIds, onSave, onDelete, onClose }: Props) {
  const t = useT();
  // ChoiceCards puts this ref on the checked radio, and the frame receives it as the place for the
  // first focus.
  const actionRef = useRef<HTMLInputElement>(null);
  // A kept draft wins over the saved trigger, so reopening the sheet brings back what was typed.
  // The initialiser runs once per mount, and a later change of original doesn't reset the form.
  const [form, setForm] = useState(() => keptTrigger.current?.form ?? formOf(original));
  // The last argument tells whether anything differs from a fresh form, so undoing an edit by hand
  // counts as unchanged. Comparing JSON depends on key order, which holds because update
  // overwrites existing keys and leaves them in place.
  useKeptDraft(keptTrigger, { original, form }, JSON.stringify(form) !== JSON.stringify(formOf(original)));
  // Builds on the latest state instead of the rendered form, so two changes within one event don't
  // overwrite each other.
  const update = (change: Partial<TriggerForm>) => setForm((before) => ({ ...before, ...change }));
  // Switching from a gift to likes leaves giftId in the form but makes it null here, so the gift
  // fields vanish and return if the streamer switches back.
  const trigger = triggerOf(form);
  // Only a chat command trigger can have an empty string here, as the other types get null. A
  // command of nothing but spaces is trimmed to empty and blocks saving too.
  const lacksCommand = trigger.chatCommand === '';
  // Taken from the trigger's platform, which needn't be the active one.
  const unit = valueLabel(LIVE_CAPABILITIES[form.platform].giftValueUnit, t);

  // Only the limits are divided by scale. The value and onChange stay in the stored unit, so the
  // cooldown keeps milliseconds in the form while its bounds are given in seconds. Clearing the
  // input stores the field's minimum, also in the stored unit.
  const numberInput = (field: 'unitsPerSpin' | 'minUnitValue' | 'cooldownMs', scale = 1) => (
    <Stepper
      key={field}
      scale={scale}
      min={LIMITS[field].min / scale}
      max={LIMITS[field].max / scale}
      value={form[field]}
      onChange={(value) => update({ [field]: value })}
      onEmpty={() => update({ [field]: LIMITS[field].min })}
    />
  );

  return (
    <TriggerFrame
      title={onDelete ? t('Edit trigger') : t('Add trigger')}
      lede={t('What your viewers do, and what it does to your timer.')}
      picker={{
        platform: form.platform,
        value: form,
        onChange: update,
        usedGiftIds,
        usedGiftLabel: t('Already a trigger'),
        likeOptions: LIKE_OPTIONS,
        cooldowns: 'none',
        maxCommandLength: LIMITS.chatCommand,
      }}
      initialFocus={actionRef}
      onClose={onClose}
      footer={
        <>
          {onDelete && (
            <Button look="ghost" icon={<PopIcon name="trash" />} onClick={onDelete}>
              {t('Delete')}
            </Button>
          )}
          <span className="qp-spacer" />
          <span role="status">{lacksCommand && t('Type the chat command first.')}</span>
          <Button onClick={onClose}>{t('Cancel')}</Button>
          <Button look="primary" disabled={lacksCommand} onClick={() => onSave(trigger)}>
            {onDelete ? t('Save') : t('Add trigger')}
          </Button>
        </>
      }
    >
      <Field label={t('What it does')}>
        <ChoiceCards
          label={t('What it does')}
          cards={MUTE_WHEEL_ACTIONS.map((action) => ({
            value: action,
            name: <ActionChip action={action} />,
            note: t(ACTION_NOTES[action]),
          }))}
          value={form.action}
          onChange={(action) => update({ action })}
          checkedRef={actionRef}
        />
      </Field>
      {trigger.giftId && (
        <Field
          label={t('Gifts per spin')}
          hint={t('1 = every gift spins once, so a combo of 10 spins 10 times.')}
        >
          {numberInput('unitsPerSpin')}
        </Field>
      )}
      {trigger.trigger === 'gift' && !trigger.giftId && (
        <Field
          label={t('Minimum gift value ({unit})', { unit })}
          hint={t("Smaller gifts don't spin. 0 = every gift spins.")}
        >
          {numberInput('minUnitValue')}
        </Field>
      )}
      <Field
        label={t('Cooldown (seconds)')}
        hint={t('The least time between two spins from this trigger. 0 = none.')}
      >
        {numberInput('cooldownMs', 1000)}
      </Field>
    </TriggerFrame>
  );
}
