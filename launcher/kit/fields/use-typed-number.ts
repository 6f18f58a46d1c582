import type { KeyboardEvent } from 'react';
import { useState } from 'react';

export interface NumberOptions {
  value: number | null;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  /** Given, the field may be left empty. */
  onEmpty?: () => void;
}

/** A decimal comma is as good as a point. */
function readNumber(text: string): number | null {
  const plain = text.trim().replace(',', '.');
  return /^[-+]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : null;
}

/** The nearest allowed number. Where steps are whole, so is the number. */
function fitNumber(value: number, { min, max, step = 1 }: Pick<NumberOptions, 'min' | 'max' | 'step'>) {
  const decimals = String(step).split('.')[1]?.length ?? 0;
  const rounded = Number(value.toFixed(decimals));
  return Math.min(max ?? Number.POSITIVE_INFINITY, Math.max(min ?? Number.NEGATIVE_INFINITY, rounded));
}

/** The owner gets an allowed number at each key; the field is tidied when it is left. */
export function useTypedNumber(options: NumberOptions) {
  const { value, onChange, onEmpty, min, max, step = 1 } = options;
  const [typed, setTyped] = useState<string | null>(null);

  function change(next: number, isTyping: boolean) {
    const fitting = fitNumber(next, options);
    if (!isTyping) setTyped((text) => (text === null ? null : String(fitting)));
    if (fitting !== value) onChange(fitting);
  }
  const stepBy = (steps: number) => change((value ?? min ?? 0) + steps * step, false);

  return {
    stepBy,
    atMin: value !== null && min !== undefined && value <= min,
    atMax: value !== null && max !== undefined && value >= max,
    input: {
      role: 'spinbutton',
      inputMode: 'decimal' as const,
      autoComplete: 'off',
      'aria-valuenow': value ?? undefined,
      'aria-valuemin': min,
      'aria-valuemax': max,
      value: typed ?? (value === null ? '' : String(value)),
      onChange({ target }: { target: { value: string } }) {
        setTyped(target.value);
        const number = readNumber(target.value);
        if (number !== null) change(number, true);
        else if (target.value.trim() === '') onEmpty?.();
      },
      onBlur: () => setTyped(null),
      onKeyDown(event: KeyboardEvent) {
        if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
        event.preventDefault();
        stepBy((event.key === 'ArrowUp' ? 1 : -1) * (event.shiftKey ? 10 : 1));
      },
    },
  };
}
