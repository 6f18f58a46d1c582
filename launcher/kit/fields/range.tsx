import type { CSSProperties, ReactNode } from 'react';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useFieldAttributes } from './field-context.ts';
import styles from './range.module.css';

interface RangeProps {
  id?: string;
  /** The name for assistive technology, where no `Field` gives one. */
  label?: string;
  value: number;
  min?: number;
  max?: number;
  step?: number;
  onChange: (value: number) => void;
  /** Called when the handle is let go: the moment to save. */
  onCommit?: (value: number) => void;
  /** The value in words, at the end. */
  children?: ReactNode;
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
    // React reports each movement under this name; the browser, only the last one.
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
        {...{ min, max, step, value, disabled }}
        style={{ '--filled': filled } as CSSProperties}
        onChange={(event) => onChange(event.target.valueAsNumber)}
      />
      {children !== undefined && <output>{children}</output>}
    </div>
  );
}
