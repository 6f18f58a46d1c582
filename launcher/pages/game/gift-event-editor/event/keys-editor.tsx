/*
 * Edits the key chord, how long it is held, and its timing, each stored in the draft by a patch of
 * just the field that changed. The chord arrives from KeyComboInput on the first key release, or
 * as an empty list when it is cleared. The hold time is in milliseconds, at least 1 and at most
 * the limit shared with the trigger rules. Nothing is kept here between renders but the hint's id.
 */
import { useId } from 'react';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { TRIGGER_MAPPING_LIMITS as LIMITS } from '#shared/rules/trigger-mapping.ts';
import type { PaneProps } from '../pane.tsx';
import { Form, FormRow, Line, PaneSection } from '../pane.tsx';
import { KeyComboInput } from './key-combo-input.tsx';
import { Timing } from './timing.tsx';

/** What a game without a mod gets: a key chord. */
export function KeysEditor(props: PaneProps) {
  const { draft, update, edited } = props;
  const t = useT();
  // The row and the capture field must get the same id, because the field names it in
  // `aria-describedby`.
  const hintId = useId();
  return (
    <PaneSection label={t('Keys')}>
      <Form>
        <FormRow
          label={t('Keys')}
          isEdited={edited.includes('keyboardKeys')}
          hint={t(
            'Click the field, then press your keybind. Modifiers (Shift, Ctrl, Alt) are captured together, for example Shift+W for a "sprint" event.',
          )}
          hintId={hintId}
        >
          <KeyComboInput
            value={draft.keyboardKeys}
            onChange={(keyboardKeys) => update({ keyboardKeys })}
            placeholder={t('Click here or press Enter, then press the key(s) you want…')}
            describedBy={hintId}
          />
        </FormRow>
        <FormRow
          label={t('Hold for')}
          isEdited={edited.includes('keyboardDurationMs')}
          hint={t(
            'Short presses (50 to 200 ms) suit taps like jumping; hold 500 ms or more for sustained input.',
          )}
        >
          <Line>
            <Stepper
              label={t('Hold for')}
              min={1}
              max={LIMITS.keyboardDurationMs.max}
              step={50}
              suffix={t('ms')}
              value={draft.keyboardDurationMs}
              onChange={(keyboardDurationMs) => update({ keyboardDurationMs })}
              commitOnLeave
            />
          </Line>
        </FormRow>
        <Timing {...props} />
      </Form>
    </PaneSection>
  );
}
