import type { KeyboardEvent } from 'react';
import { useState } from 'react';
import { clamp } from '#shared/limits.ts';
import { useLocale } from '../text.ts';
import { decimalsOf, placesOf, readNumber, roundTo } from './number-text.ts';

export interface NumberOptions {
  /** In stored units, like what `onChange` gets. Bounds and step are in shown units. */
  value: number | null;
  onChange: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  /** Stored units for each shown one: 1000 shows milliseconds as seconds. */
  scale?: number;
  /** Places that may be typed, where these are more than the step has. */
  decimals?: number;
  /** Only whole numbers count, and a fraction is cut off instead of rounded. */
  whole?: boolean;
  /** Where one step leads, for steps that aren't all alike. */
  nextValue?: (shown: number, direction: number) => number;
  /** The owner hears of typed text on Enter and on leaving, instead of at each key; Escape drops it. */
  commitOnLeave?: boolean;
  /** When set, the field may be left empty. */
  onEmpty?: () => void;
}

/** The field shows what was typed until it is left; the owner only ever gets an allowed number. */
export function useTypedNumber(options: NumberOptions) {
  const { value, onChange, onEmpty, min, max, step = 1, scale = 1, decimals = 0, commitOnLeave } = options;
  const locale = useLocale();
  const [typed, setTyped] = useState<string | null>(null);
  const shown = value === null ? null : value / scale;
  const places = options.whole ? 0 : Math.max(decimals, placesOf(shown ?? 0, step));
  const isWhole = places === 0 && scale === 1;
  const ownGrouping = decimalsOf(step) === 0 ? locale : undefined;

  function read(text: string): number | null {
    const number = readNumber(text, isWhole ? 'any' : ownGrouping);
    return options.whole && number !== null ? Math.trunc(number) : number;
  }

  /** From shown units to stored ones. */
  function nearestAllowed(number: number): number {
    const bounds = { min: min ?? Number.NEGATIVE_INFINITY, max: max ?? Number.POSITIVE_INFINITY };
    return scale === 1 ? clamp(roundTo(number, places), bounds) : Math.round(clamp(number, bounds) * scale);
  }

  function report(number: number): void {
    const fitting = nearestAllowed(number);
    if (fitting !== value) onChange(fitting);
  }

  function take(text: string): void {
    const number = read(text);
    if (number !== null) report(number);
    else if (text.trim() === '') onEmpty?.();
  }

  function leave(): void {
    if (commitOnLeave && typed !== null) take(typed);
    setTyped(null);
  }

  function stepBy(steps: number): void {
    const pending = read(typed ?? '');
    const from = pending === null ? (shown ?? min ?? 0) : nearestAllowed(pending) / scale;
    setTyped(null);
    report(options.nextValue?.(from, Math.sign(steps)) ?? from + steps * step);
  }

  function onKeyDown(event: KeyboardEvent): void {
    const isPending = commitOnLeave && typed !== null;
    if (event.key === 'ArrowUp' || event.key === 'ArrowDown')
      stepBy((event.key === 'ArrowUp' ? 1 : -1) * (event.shiftKey ? 10 : 1));
    else if (isPending && event.key === 'Enter') leave();
    else if (isPending && event.key === 'Escape') setTyped(null);
    else return;
    // The key is used up: it neither submits a form nor closes a dialog.
    event.preventDefault();
    event.stopPropagation();
  }

  return {
    stepBy,
    atMin: shown !== null && min !== undefined && shown <= min,
    atMax: shown !== null && max !== undefined && shown >= max,
    input: {
      role: 'spinbutton',
      inputMode: 'decimal' as const,
      autoComplete: 'off',
      'aria-valuenow': shown ?? undefined,
      'aria-valuemin': min,
      'aria-valuemax': max,
      value: typed ?? (shown === null ? '' : String(roundTo(shown, places))),
      onChange({ target }: { target: { value: string } }) {
        setTyped(target.value);
        if (!commitOnLeave) take(target.value);
      },
      onBlur: leave,
      onKeyDown,
    },
  };
}
