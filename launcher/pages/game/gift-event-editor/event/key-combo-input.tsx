import type { KeyboardEvent } from 'react';
import { useState } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Keys } from '#launcher/kit/keys.tsx';
import { useT } from '#launcher/kit/text.ts';
import styles from './key-combo-input.module.css';

const KEY_NAMES = new Map([
  [' ', 'space'],
  ['Control', 'ctrl'],
  ['ArrowLeft', 'left'],
  ['ArrowRight', 'right'],
  ['ArrowUp', 'up'],
  ['ArrowDown', 'down'],
  // Accents that wait for a letter all have this one: the game couldn't be told which key it was.
  ['Dead', ''],
]);

interface Props {
  value: readonly string[];
  onChange: (keys: readonly string[]) => void;
  placeholder?: string;
  describedBy?: string;
}

/** Records a key chord: everything pressed until the first release. */
export function KeyComboInput({ value, onChange, placeholder, describedBy }: Props) {
  const t = useT();
  /** Null while idle. */
  const [pressed, setPressed] = useState<readonly string[] | null>(null);

  function handleKeyDown(event: KeyboardEvent) {
    if (!pressed && event.key !== 'Enter' && event.key !== ' ') {
      // A key of the chord that is still held, such as Escape, mustn't act now.
      if (event.repeat) event.preventDefault();
      return;
    }
    event.preventDefault();
    event.stopPropagation();
    // A held Enter would arm the field and become the chord.
    if (event.repeat) return;
    const name = KEY_NAMES.get(event.key) ?? event.key.toLowerCase();
    if (!pressed) setPressed([]);
    else if (name && !pressed.includes(name)) setPressed([...pressed, name]);
  }
  function handleKeyUp(event: KeyboardEvent) {
    if (!pressed) return;
    event.preventDefault();
    if (!pressed.length) return;
    onChange(pressed);
    setPressed(null);
  }
  function handleBlur() {
    // Leaving the whole window by Alt+Tab is no chord.
    if (pressed?.length && document.hasFocus()) onChange(pressed);
    setPressed(null);
  }

  const shown = pressed ?? value;
  const invitation = pressed ? t('Press key(s)…') : (placeholder ?? t('Click to record…'));
  return (
    <div className={styles.frame} data-recording={pressed ? true : undefined}>
      {/* biome-ignore lint/a11y/useSemanticElements: it shows key caps, which an input can't hold */}
      <div
        role="textbox"
        tabIndex={0}
        className={styles.field}
        aria-label={t('Keybind capture')}
        aria-describedby={describedBy}
        onMouseDown={() => setPressed(pressed ?? [])}
        onKeyDown={handleKeyDown}
        onKeyUp={handleKeyUp}
        onBlur={handleBlur}
      >
        {shown.length ? <Keys keys={shown.map((key) => key.toUpperCase())} /> : invitation}
      </div>
      {!pressed && value.length > 0 && (
        <Button
          look="ghost"
          size="small"
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => onChange([])}
        >
          {t('Clear')}
        </Button>
      )}
    </div>
  );
}
