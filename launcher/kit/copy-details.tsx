/*
 * Renders a button that copies a text through the kit's host and reports the outcome in its own
 * label. A click leads from idle to ok or fail, and a timer leads back to idle.
 */
import { useEffect, useState } from 'react';
import { textKey } from '#shared/text-key.ts';
import { Button } from './button.tsx';
import { QsIcon } from './icons/screen-icons.tsx';
import { useKitHost } from './kit-host.ts';
import { useT } from './text.ts';

const RESULT_SHOWN_MS = 2200;

/**
 * Icon and text key for each outcome; the key is translated only on rendering.
 */
const STATES = {
  idle: ['copy', textKey('Copy details')],
  ok: ['check', textKey('Copied')],
  fail: ['copy', textKey('Couldn’t copy')],
} as const;

interface Props {
  text: string;
  variant?: 'ghost' | 'sec';
}

/** Copies a failure's details for support. */
export function CopyDetailsButton({ text, variant = 'ghost' }: Props) {
  const t = useT();
  const { copyText } = useKitHost();
  // An object, so that a second copy with the same outcome is still a new state and restarts the
  // timer.
  const [result, setResult] = useState<{ of: keyof typeof STATES }>({ of: 'idle' });
  useEffect(() => {
    if (result.of === 'idle') return;
    const timer = setTimeout(() => setResult({ of: 'idle' }), RESULT_SHOWN_MS);
    return () => clearTimeout(timer);
  }, [result]);

  const [icon, label] = STATES[result.of];
  // Counts a falsy result as a failure; a rejected promise would leave the label unchanged.
  const copy = async () => setResult({ of: (await copyText(text)) ? 'ok' : 'fail' });
  return (
    <Button
      look={variant === 'sec' ? 'secondary' : 'ghost'}
      size="small"
      icon={<QsIcon name={icon} />}
      onClick={() => void copy()}
    >
      <span aria-live="polite">{t(label)}</span>
    </Button>
  );
}
