/*
 * Sums up the draft's `recurrence` and `delayMs` in one sentence, and shows a stepper for each
 * once the sentence is clicked. Both numbers live in the draft, and the sentence is worked out
 * from them on each render, so it follows every committed edit. Whether the steppers are open is
 * local and doesn't touch the draft.
 */
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Stepper } from '#launcher/kit/fields/number-input.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { useT } from '#launcher/kit/text.ts';
import { TRIGGER_MAPPING_LIMITS as LIMITS } from '#shared/rules/trigger-mapping.ts';
import { textKey } from '#shared/text-key.ts';
import type { MappingDraft } from '../draft/mapping-drafts.ts';
import { EditorIcon } from '../icons.ts';
import type { PaneProps } from '../pane.tsx';
import { FormRow } from '../pane.tsx';
import styles from './timing.module.css';

/**
 * Looked up in three steps: the trigger's word, once or often, then 0 for no delay and 1 for a
 * delay. Each entry must keep that order of its two texts. They are whole sentences because word
 * order differs between languages.
 */
const SENTENCES = {
  gift: {
    once: [textKey('Fires once per gift, right away'), textKey('Fires once per gift, after {seconds} sec')],
    often: [
      textKey('Fires {count} times per gift, right away'),
      textKey('Fires {count} times per gift, after {seconds} sec'),
    ],
  },
  command: {
    once: [
      textKey('Fires once per command, right away'),
      textKey('Fires once per command, after {seconds} sec'),
    ],
    often: [
      textKey('Fires {count} times per command, right away'),
      textKey('Fires {count} times per command, after {seconds} sec'),
    ],
  },
  time: {
    once: [textKey('Fires once each time, right away'), textKey('Fires once each time, after {seconds} sec')],
    often: [
      textKey('Fires {count} times each time, right away'),
      textKey('Fires {count} times each time, after {seconds} sec'),
    ],
  },
} as const;

/**
 * Any trigger other than a gift or a chat command reads "each time", so a new kind of trigger
 * still gets a fitting sentence.
 */
const perWord = ({ trigger }: MappingDraft) =>
  trigger === 'gift' ? 'gift' : trigger === 'chat_command' ? 'command' : 'time';

/** How often and how soon the event fires: one sentence that opens into its two numbers. */
export function Timing({ draft, update, edited }: PaneProps) {
  const t = useT();
  const format = useNumberFormat();
  const [isOpen, setOpen] = useState(false);
  // A recurrence below 1 counts as once, both in the sentence and in the stepper.
  const count = Math.max(1, draft.recurrence);
  // A gift trigger with a recurrence of 3 and a delay of 1500 ms takes the second "often" text:
  // "Fires 3 times per gift, after 1.5 sec".
  const sentence = t(SENTENCES[perWord(draft)][count > 1 ? 'often' : 'once'][draft.delayMs ? 1 : 0], {
    count: format(count),
    seconds: format(draft.delayMs / 1000),
  });
  // The row is marked when either number was edited. The delay stepper takes and reports
  // milliseconds but is labelled in seconds: `scale` converts, and its step and maximum are given
  // in seconds.
  return (
    <FormRow label={t('Timing')} isEdited={edited.includes('recurrence') || edited.includes('delayMs')}>
      {/* One button for both states, so that it keeps the focus. */}
      <Button
        look={isOpen ? 'ghost' : 'quiet'}
        size={isOpen ? 'small' : 'normal'}
        className={isOpen ? styles.done : styles.sentence}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        <span>{isOpen ? t('Done') : sentence}</span>
        <EditorIcon name={isOpen ? 'up' : 'edit'} />
      </Button>
      {isOpen && (
        <div className={styles.numbers}>
          <span>{t('Repeat')}</span>
          <Stepper
            label={t('Times, 1 to 10,000')}
            {...LIMITS.recurrence}
            value={count}
            onChange={(recurrence) => update({ recurrence })}
            commitOnLeave
          />
          <span>{t('times')}</span>
          <span>{t('Delay')}</span>
          <Stepper
            label={t('Delay in seconds, 0 to 600')}
            scale={1000}
            step={0.1}
            min={0}
            max={LIMITS.delayMs.max / 1000}
            value={draft.delayMs}
            onChange={(delayMs) => update({ delayMs })}
            commitOnLeave
          />
          <span>{t('sec')}</span>
        </div>
      )}
    </FormRow>
  );
}
