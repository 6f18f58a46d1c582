/*
 * Lets the user choose a rule's wait from presets or type it in seconds. The caller holds the
 * value in milliseconds and gets changes through onChange; the state kept here is just whether the
 * typed field was asked for.
 */
import { useState } from 'react';
import { FieldHead } from '#launcher/features/rules/editor-frame.tsx';
import { readNumber } from '#launcher/kit/fields/number-text.ts';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { reveal } from '#launcher/kit/reveal.ts';
import { useT } from '#launcher/kit/text.ts';
import { clamp } from '#shared/limits.ts';
import { SOUNDBOARD_MAPPING_LIMITS } from '#shared/rules/effects.ts';
import { waitText } from '../model/words.ts';
import { Note } from '../parts.tsx';
import styles from './pickers.module.css';

const WAIT_PRESETS = [0, 5000, 30_000, 60_000];
/**
 * Marks the option for typing and is no wait itself; below zero, it can't equal a preset.
 */
const OTHER = -1;

/**
 * "1.5" gives 1500, and text that can't be read as a number gives 0. The limits are applied last.
 */
const waitFromSeconds = (text: string): number =>
  clamp(Math.round((readNumber(text) ?? 0) * 1000), SOUNDBOARD_MAPPING_LIMITS.cooldownMs);

export function WaitPicker({
  label,
  value,
  onChange,
}: {
  label: string;
  value: number;
  onChange: (ms: number) => void;
}) {
  const t = useT();
  const [wantsOther, setWantsOther] = useState(false);
  // A value such as 7000 is no preset, so it opens the field by itself.
  const isOther = wantsOther || !WAIT_PRESETS.includes(value);

  function choose(option: number): void {
    // Choosing Other leaves the value alone until something is typed; choosing a preset closes the
    // field again.
    setWantsOther(option === OTHER);
    if (option !== OTHER) onChange(option);
  }
  function type(text: string): void {
    // The field stays when what is typed happens to be a preset.
    setWantsOther(true);
    onChange(waitFromSeconds(text));
  }

  // The field is revealed only if the user asked for it, not when a stored wait opens it.
  return (
    <div className={styles.wait}>
      <FieldHead>{label}</FieldHead>
      <Segmented
        label={label}
        size="small"
        options={[
          ...WAIT_PRESETS.map((ms) => ({ value: ms, label: ms ? waitText(ms) : t('None') })),
          { value: OTHER, label: t('Other'), title: t('Other wait time') },
        ]}
        value={isOther ? OTHER : value}
        onChange={choose}
      />
      {isOther && (
        <div ref={wantsOther ? reveal : undefined} className={styles.inline}>
          <TextInput
            label={t('Wait in seconds')}
            inputMode="decimal"
            suffix={t('seconds')}
            value={String(value / 1000)}
            onChange={type}
          />
          <output>= {waitText(value)}</output>
        </div>
      )}
      <Note className={styles.tall}>
        {t('After it goes off, it waits this long before it can go off again. Up to 24 hours.')}
      </Note>
    </div>
  );
}
