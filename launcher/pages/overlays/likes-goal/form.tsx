/*
 * Lays out the settings of a like-goal bar as folding sections: label, goal, bar style,
 * celebration and trigger. The draft and its onChange are handed down unchanged to each group of
 * fields, so edits go straight to the owner of the draft and nothing is stored here. Fields that
 * depend on another setting, such as the increment amount or the game command, are rendered just
 * while that setting calls for them. The celebration group also gets a callback that plays the
 * animation in the preview.
 */
import { CommandConfigFields } from '#launcher/features/pickers/commands/command-config-fields.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { NumberInput } from '#launcher/kit/fields/number-input.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { CELEBRATE_STYLES } from '#shared/rules/likes-goal.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { BarStyleFields } from './bar-style-fields.tsx';
import type { FormProps } from './form-parts.tsx';
import { Choice, Section, Wide } from './form-parts.tsx';

/**
 * Keyed by the style type, so a new style without a name and hint fails to compile. It holds text
 * keys, not finished text, because t exists only while a component renders. The hints start in
 * lower case since they are set into the middle of a sentence.
 */
const CELEBRATIONS: Record<LikesGoalConfig['celebrateStyle'], { name: TextKey; hint: TextKey }> = {
  pulse: { name: textKey('Pulse'), hint: textKey('the bar gives a quick scale-up bounce') },
  flash: { name: textKey('Flash'), hint: textKey('the bar flashes brighter for a beat') },
  glow: { name: textKey('Glow'), hint: textKey('a soft halo of light pulses around the bar') },
  shake: { name: textKey('Shake'), hint: textKey('the bar wiggles side to side') },
  bounce: { name: textKey('Bounce'), hint: textKey('the bar hops up and settles') },
  confetti: { name: textKey('Confetti'), hint: textKey('a burst of confetti rains over the bar') },
};

type CelebrateProps = FormProps & { onCelebratePreview: () => void };

export function LikesGoalForm(props: CelebrateProps) {
  const { draft, onChange } = props;
  const t = useT();
  // The two sections needed for a working goal start open, the rest folded. Switching the trigger
  // copies its other settings along, so turning it off and on again keeps the chosen command; the
  // patch would otherwise carry a trigger with nothing but the flag.
  return (
    <>
      <Section title={t('Label')} icon="edit" defaultOpen>
        <LabelFields {...props} />
      </Section>
      <Section title={t('Goal')} icon="flag" defaultOpen>
        <GoalFields {...props} />
      </Section>
      <Section title={t('Bar style')} icon="wand">
        <BarStyleFields {...props} />
      </Section>
      <Section title={t('Celebrate')} icon="spark">
        <CelebrateFields {...props} />
      </Section>
      <Section title={t('Trigger')} icon="pad">
        <Wide>
          <Switch
            label={t('Run a game event when this goal is hit?')}
            on={draft.trigger.enabled}
            onChange={(enabled) => onChange({ trigger: { ...draft.trigger, enabled } })}
          />
          {draft.trigger.enabled && (
            <CommandConfigFields
              showGamePicker
              gameOptions="library"
              value={draft.trigger}
              onChange={(trigger) => onChange({ trigger })}
            />
          )}
        </Wide>
      </Section>
    </>
  );
}

/**
 * The words in braces are tokens for the streamer to type into the label, so t gets no values for
 * them here. The placeholder is just a hint in the empty box and isn't written to the draft.
 */
function LabelFields({ draft, onChange }: FormProps) {
  const t = useT();
  // Both choices widen their value to string, so the compiler won't notice a misspelled option.
  // The values must be kept in step by hand with what the bar understands.
  return (
    <>
      <Wide>
        <Field label={t('Text')} hint={t('Use {current}, {target}, {percent}.')}>
          <TextInput
            maxLength={200}
            placeholder={t('{current} / {target} likes')}
            value={draft.label}
            onChange={(label) => onChange({ label })}
          />
        </Field>
      </Wide>
      <Choice<string>
        label={t('Position')}
        options={[
          ['above', t('Above bar')],
          ['on', t('On bar')],
          ['below', t('Below bar')],
        ]}
        value={draft.labelPosition}
        onChange={(labelPosition) => onChange({ labelPosition })}
      />
      <Choice<string>
        label={t('Align')}
        options={[
          ['left', t('Left')],
          ['center', t('Center')],
          ['right', t('Right')],
        ]}
        value={draft.labelAlign}
        onChange={(labelAlign) => onChange({ labelAlign })}
      />
    </>
  );
}

/**
 * Both amounts go through one helper that asks for whole numbers from 1 up, so the two inputs keep
 * the same limits.
 */
function GoalFields({ draft, onChange }: FormProps) {
  const t = useT();
  // On a live stream, the 5 of 5000 would fire the trigger.
  const likes = (field: 'baseTarget' | 'incrementValue') => (
    <NumberInput
      commitOnLeave
      min={1}
      whole
      value={draft[field]}
      onChange={(count) => onChange({ [field]: count })}
    />
  );
  // Any stored mode other than "double" counts as "add", both in the select and in the check that
  // shows the increment amount. Choosing "double" hides that amount but sends no patch for it, so
  // it is there again after switching back.
  return (
    <>
      <Field label={t('First goal (likes)')}>{likes('baseTarget')}</Field>
      <Field label={t('Increment')}>
        <Select
          options={[
            { value: 'add', label: t('Add a fixed amount each time') },
            { value: 'double', label: t('Double each time') },
          ]}
          value={draft.incrementMode === 'double' ? 'double' : 'add'}
          onChange={(incrementMode) => onChange({ incrementMode })}
        />
      </Field>
      {draft.incrementMode !== 'double' && (
        <Field label={t('Increment amount (likes)')}>{likes('incrementValue')}</Field>
      )}
    </>
  );
}

function CelebrateFields({ draft, onChange, onCelebratePreview }: CelebrateProps) {
  const t = useT();
  // Translated on its own first, then set into the longer sentence below as {hint}. With "shake"
  // the middle of that sentence reads "the bar wiggles side to side".
  const hint = t(CELEBRATIONS[draft.celebrateStyle].hint);
  return (
    <Wide>
      <Switch
        label={t('Play an animation when a goal is hit?')}
        on={draft.celebrateOnGoal}
        onChange={(celebrateOnGoal) => onChange({ celebrateOnGoal })}
      />
      {draft.celebrateOnGoal && (
        <>
          <Segmented
            look="tiles"
            label={t('Celebrate')}
            options={CELEBRATE_STYLES.map((value) => ({ value, label: t(CELEBRATIONS[value].name) }))}
            value={draft.celebrateStyle}
            onChange={(celebrateStyle) => {
              // One click does two things: it sends the new style, then asks the editor to play
              // it. Without the second call, a new style would be chosen without being seen until
              // the play button is pressed.
              onChange({ celebrateStyle });
              onCelebratePreview();
            }}
          />
          <SmallPrint>
            {t('Fires once when the bar fills a goal — {hint}. Use Play celebrate to preview.', { hint })}
          </SmallPrint>
        </>
      )}
    </Wide>
  );
}
