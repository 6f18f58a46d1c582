import type { MouseEvent, ReactNode } from 'react';
import { Glyph } from '../icons/drawing.tsx';
import { chevronLeft, chevronRight, minus, plus } from '../icons/shapes.ts';
import styles from './step.module.css';

interface StepProps {
  value: number;
  min: number;
  max: number;
  step?: number;
  /** The step while Shift is held. */
  largeStep?: number;
  onChange: (value: number) => void;
  /** The two buttons' accessible names. */
  fewer: string;
  more: string;
  /** "arrows": for a position. */
  look?: 'signs' | 'arrows';
  title?: string;
  disabled?: boolean;
  /** The value in words. */
  children: ReactNode;
}

const ICONS = { signs: [minus, plus], arrows: [chevronLeft, chevronRight] };

/** A stepper with words in place of a field. A value outside its range stays, and can step back towards it. */
export function Step(props: StepProps) {
  const { value, min, max, step = 1, largeStep = step, onChange, look = 'signs', disabled } = props;
  const button = (isUp: boolean) => {
    const isAtEnd = isUp ? value >= max : value <= min;
    function press({ shiftKey }: MouseEvent): void {
      const size = shiftKey ? largeStep : step;
      if (!isAtEnd) onChange(isUp ? Math.min(max, value + size) : Math.max(min, value - size));
    }
    return (
      <button
        type="button"
        aria-label={isUp ? props.more : props.fewer}
        // Not `disabled`: the button that reaches the end keeps the focus.
        aria-disabled={isAtEnd || undefined}
        disabled={disabled}
        onClick={press}
      >
        <Glyph drawing={ICONS[look][Number(isUp)]} size={14} />
      </button>
    );
  };
  return (
    <span className={styles.step} title={props.title}>
      {button(false)}
      <span className="ellipsis" aria-live="polite" aria-atomic>
        {props.children}
      </span>
      {button(true)}
    </span>
  );
}
