/*
 * A labelled slider that shows its value while it is dragged and reports it once the gesture ends.
 * The dragged value lives here as pending and hides the value prop until the commit, so the owner
 * isn't told of every step. The scale changes only the wording and what stands below the track:
 * both ends, or the named priority bands.
 */
import { useId, useState } from 'react';
import { Range } from '#launcher/kit/fields/range.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './overlap.module.css';
import { useSeconds } from './use-seconds.ts';

interface Props {
  label: string;
  min: number;
  max: number;
  step?: number;
  value: number;
  /** Once for each gesture, and only with another value. */
  onCommit: (value: number) => void;
  /** "seconds": the value is in milliseconds. "bands": the ranges of the priority scale are named. */
  scale?: 'seconds' | 'bands';
}

export function Slider({ label, min, max, step, value, onCommit, scale }: Props) {
  const t = useT();
  const id = useId();
  const seconds = useSeconds();
  const [pending, setPending] = useState<number | null>(null);
  // Null means that no drag is under way. A plain truth test would not do, since 0 is a valid
  // pending value.
  const shown = pending ?? value;
  const text = (amount: number) =>
    scale === 'seconds' ? t('{seconds} s', { seconds: seconds(amount) }) : String(amount);
  return (
    <div className={styles.slider}>
      <div>
        <label htmlFor={id}>{label}</label>
        <b>{text(shown)}</b>
      </div>
      <Range
        {...{ id, min, max, step }}
        value={shown}
        valueText={text(shown)}
        onChange={setPending}
        onCommit={(next) => {
          // Clearing pending shows the value prop again, so the owner has to apply the new value
          // at once, or the slider jumps back to the old one.
          if (next !== value) onCommit(next);
          setPending(null);
        }}
      />
      {scale === 'bands' ? (
        <Bands value={shown} />
      ) : (
        <div className={styles.ends} aria-hidden>
          <span>{text(min)}</span>
          <span>{text(max)}</span>
        </div>
      )}
    </div>
  );
}

/**
 * Positions are percentages taken straight from the values, which works only for a scale from 0 to
 * 100: the band 40–60 starts at 40% and is 20% wide. Values between bands, such as 35 or 95, light
 * none, and the last label needs exactly 100.
 */
function Bands({ value }: { value: number }) {
  const t = useT();
  const bands = [
    { from: 0, to: 30, name: t('0–30 quiet') },
    { from: 40, to: 60, name: t('40–60 normal') },
    { from: 70, to: 90, name: t('70–90 big') },
  ];
  return (
    <div className={styles.bands}>
      {bands.map(({ from, to, name }) => (
        <span
          key={from}
          style={{ left: `${from}%`, width: `${to - from}%` }}
          data-on={value >= from && value <= to}
        >
          {name}
        </span>
      ))}
      <span data-on={value === 100}>
        100 <br />
        {t('must-hear')}
      </span>
    </div>
  );
}
