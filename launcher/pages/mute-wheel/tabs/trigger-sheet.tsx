import { useId, useRef, useState } from 'react';
import { valueLabel } from '#launcher/data/live.ts';
import { TriggerPicker } from '#launcher/features/pickers/triggers/trigger-picker.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { QuietSheet, SheetBadge, SheetBody, SheetFooter, SheetHeader } from '#launcher/kit/sheet/sheet.tsx';
import { useT } from '#launcher/kit/text.ts';
import { LIVE_CAPABILITIES } from '#shared/live/platforms.ts';
import { MUTE_WHEEL_ACTIONS, type MuteWheelTrigger } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { textKey } from '#shared/text-key.ts';
import { ActionChip } from './action-chip.tsx';
import { ChoiceCards } from './parts.tsx';
import { formOf, type TriggerForm, triggerOf } from './trigger-form.ts';
import styles from './triggers.module.css';

const LIKE_OPTIONS = [15, 30, 50, 100, 150, 200, 300, 500, 1000];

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
  const id = useId();
  const actionRef = useRef<HTMLInputElement>(null);
  const [form, setForm] = useState(() => formOf(original));
  const update = (change: Partial<TriggerForm>) => setForm((before) => ({ ...before, ...change }));
  const trigger = triggerOf(form);
  const lacksCommand = trigger.chatCommand === '';
  const unit = valueLabel(LIVE_CAPABILITIES[form.platform].giftValueUnit, t);

  const numberInput = (field: 'unitsPerSpin' | 'minUnitValue' | 'cooldownMs', scale = 1) => (
    <NumberInput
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
    <QuietSheet size="l" labelledBy={id} onEscape={onClose} initialFocus={actionRef} className={styles.sheet}>
      <SheetHeader
        lead={<SheetBadge icon="bolt" tone="accent" />}
        title={onDelete ? t('Edit trigger') : t('Add trigger')}
        titleId={id}
        lede={t('What your viewers do, and what it does to your timer.')}
        onClose={onClose}
      />
      <SheetBody className={styles.columns}>
        <TriggerPicker
          platform={form.platform}
          value={form}
          onChange={update}
          usedGiftIds={usedGiftIds}
          usedGiftLabel={t('Already a trigger')}
          likeOptions={LIKE_OPTIONS}
          cooldowns="none"
          maxCommandLength={LIMITS.chatCommand}
        />
        <div className={styles.effect}>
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
        </div>
      </SheetBody>
      <SheetFooter>
        {onDelete && (
          <Button look="danger" onClick={onDelete}>
            {t('Delete')}
          </Button>
        )}
        <span className="qp-spacer" />
        <span role="status">{lacksCommand && t('Type the chat command first.')}</span>
        <Button look="quiet" onClick={onClose}>
          {t('Cancel')}
        </Button>
        <Button look="primary" disabled={lacksCommand} onClick={() => onSave(trigger)}>
          {onDelete ? t('Save') : t('Add trigger')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
