import type { ReactNode } from 'react';
import { useState } from 'react';
import type { TextInputProps } from '#launcher/kit/fields/text-input.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { MessageCheckResult } from '#shared/tts/message-check.ts';
import { TtsIcon } from '../parts.tsx';
import { reasonWords, stepState } from './check-words.ts';
import styles from './rules.module.css';

interface StepProps {
  number: number;
  title: string;
  /** The test message's result, for the steps that the text alone decides. */
  result?: MessageCheckResult;
  /** Small print after the title. */
  note?: ReactNode;
  /** The line under the title. */
  hint: ReactNode;
  /** A row of its own, for controls that don't fit beside the title. */
  below?: ReactNode;
  children?: ReactNode;
}

export function Step({ number, title, result, note, hint, below, children }: StepProps) {
  const t = useT();
  const state = result ? stepState(result, number) : 'none';
  const failure = state === 'fail' && result?.kind === 'fail' && result.failure;
  return (
    <li className={styles.step} data-state={state}>
      <i aria-hidden>{number}</i>
      <div className={styles.words}>
        <div>
          <b className="ellipsis" title={title}>
            {title}
          </b>
          {state !== 'none' && (
            <span className={styles.chip}>
              <TtsIcon name={failure ? 'x' : 'check'} size={13} />
              {failure ? reasonWords(failure, t).short : t('Passes')}
            </span>
          )}
          {note && <small className="ellipsis">{note}</small>}
        </div>
        {typeof hint === 'string' ? <p title={hint}>{hint}</p> : hint}
      </div>
      <div className={styles.controls}>{children}</div>
      {below && <div className={styles.below}>{below}</div>}
    </li>
  );
}

type CommittedProps = Pick<TextInputProps, 'id' | 'label' | 'value' | 'placeholder' | 'clean' | 'onPaste'> & {
  onCommit: (text: string) => void;
};

/** Reports its text on Enter and when it is left: half a blocked word must not count on stream. */
export function CommittedInput({ value, onCommit, ...input }: CommittedProps) {
  const [draft, setDraft] = useState<string | null>(null);
  return (
    <TextInput
      {...input}
      autoComplete="off"
      value={draft ?? value}
      onChange={setDraft}
      onKey={({ type, key, nativeEvent, currentTarget }) => {
        if (type !== 'keydown' || key !== 'Enter' || nativeEvent.isComposing) return;
        currentTarget.blur();
        currentTarget.focus();
      }}
      onBlur={() => {
        if (draft !== null) onCommit(draft);
        setDraft(null);
      }}
    />
  );
}
