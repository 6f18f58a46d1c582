/*
 * Edits the wait between sends with a text box, step buttons and preset chips, all reporting
 * milliseconds through onChange. The box shows the wait in words at rest and as a number of
 * seconds while being edited, held in typed. Enter or leaving the box commits the text, while
 * Escape first restores the number.
 */
import type { KeyboardEvent } from 'react';
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { Chips } from '#launcher/kit/fields/chips.tsx';
import frame from '#launcher/kit/fields/frame.module.css';
import stepper from '#launcher/kit/fields/number-input.module.css';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import { WhIcon } from '../icons.tsx';
import { formatWait, parseWait, stepWait } from '../request/wait.ts';
import styles from './editor.module.css';
import { Label } from './parts.tsx';

/**
 * In milliseconds, like value. The 0 appears as None.
 */
const WAIT_CHIPS = [0, 2000, 10_000, 60_000];

/**
 * Keeps fractions: 2500 gives 2.5, and 10000 gives 10.
 */
const inSeconds = (ms: number): string => String(ms / 1000);

interface Props {
  /** In milliseconds. */
  value: number;
  help: string;
  onChange: (ms: number) => void;
}

export function WaitField({ value, help, onChange }: Props) {
  const t = useT();
  const locale = useLocale();
  /** Null while the box shows the wait in words. */
  const [typed, setTyped] = useState<string | null>(null);
  const label = t('Wait between sends');
  const words = (ms: number) => (ms === 0 ? t('None') : formatWait(ms, t, locale));

  // Text that parseWait can't read is dropped and the box returns to the old wait in words. After
  // Enter typed is null, so the blur that follows changes nothing.
  function commit(): void {
    const ms = typed === null ? null : parseWait(typed);
    if (ms !== null) onChange(ms);
    setTyped(null);
  }

  function handleKey(event: KeyboardEvent): void {
    // True only for text that differs from the current wait. The first Escape makes the two equal,
    // so a second one falls through and reaches the editor.
    if (event.key === 'Escape' && typed !== null && typed !== inSeconds(value)) {
      // As in the kit's stepper: only the next one closes the editor, which can't know of text that wasn't committed.
      event.preventDefault();
      event.stopPropagation();
      return setTyped(inSeconds(value));
    }
    if (!['Enter', 'ArrowUp', 'ArrowDown'].includes(event.key)) return;
    event.preventDefault();
    if (event.key === 'Enter') return commit();
    // Steps from the committed value, not from the typed text: with 2000 set and 30 typed, the
    // arrow starts from 2000 and the 30 is lost.
    const ms = stepWait(value, event.key === 'ArrowUp' ? 1 : -1);
    onChange(ms);
    setTyped(inSeconds(ms));
  }

  // Shorter is disabled at 0, the lowest wait. Longer has no such stop here.
  const step = (direction: 1 | -1, name: string) => (
    <button
      type="button"
      className={stepper.step}
      // Reached by the box's arrow keys, as in the kit's stepper.
      tabIndex={-1}
      aria-label={name}
      title={name}
      disabled={direction < 0 && value === 0}
      onClick={() => onChange(stepWait(value, direction))}
    >
      <WhIcon name={direction < 0 ? 'minus' : 'plus'} />
    </button>
  );

  return (
    <div className={styles.wait}>
      <Label title={label} sub={t('skips repeats that come too soon')} />
      <div className={cx(frame.frame, stepper.stepper)}>
        {step(-1, t('Shorter'))}
        <input
          type="text"
          aria-label={label}
          value={typed ?? words(value)}
          onFocus={({ target }) => {
            // The seconds must be in the box before select runs. Without flushSync React could
            // render them later, and the selection would be made on the words.
            flushSync(() => setTyped(inSeconds(value)));
            target.select();
          }}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={handleKey}
          onBlur={commit}
        />
        {step(1, t('Longer'))}
      </div>
      <Chips
        label={label}
        options={WAIT_CHIPS.map((ms) => ({ value: ms, label: words(ms) }))}
        value={value}
        onChange={onChange}
      />
      <SmallPrint>{help}</SmallPrint>
    </div>
  );
}
