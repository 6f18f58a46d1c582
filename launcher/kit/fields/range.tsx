import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useFieldAttributes } from './field-context.ts';
import styles from './range.module.css';

interface RangeProps {
  id?: string;
  /** The accessible name, when no `Field` provides one. */
  label?: string;
  value: number;
  min?: number;
  max?: number;
  step?: number;
  onChange: (value: number) => void;
  /** Called when the handle is released: the moment to save. */
  onCommit?: (value: number) => void;
  /** The formatted value, shown at the end. */
  children?: ReactNode;
  /** What a screen reader says in place of the number. */
  valueText?: string;
  disabled?: boolean;
}

export function Range(props: RangeProps) {
  const { id, label, value, min = 0, max = 100, step = 1, onChange, onCommit, children, disabled } = props;
  const ref = useRef<HTMLInputElement>(null);
  const { attributes } = useFieldAttributes({ id });
  const commit = useEffectEvent((input: HTMLInputElement) => onCommit?.(input.valueAsNumber));
  useEffect(() => {
    const input = ref.current;
    if (!input) return;
    // React's `onChange` fires on every movement; the native event only on release.
    const settled = () => commit(input);
    input.addEventListener('change', settled);
    return () => input.removeEventListener('change', settled);
  }, []);
  const filled = max > min ? (value - min) / (max - min) : 0;
  return (
    <div className={styles.range}>
      <input
        ref={ref}
        type="range"
        {...attributes}
        aria-label={label}
        aria-valuetext={props.valueText}
        {...{ min, max, step, value, disabled }}
        style={{ '--filled': filled } as CSSProperties}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
      {children !== undefined && <output>{children}</output>}
    </div>
  );
}
