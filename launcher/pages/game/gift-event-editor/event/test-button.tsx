/*
 * Runs a test that the caller supplies and moves through three states: idle, sending, then a
 * result that clears itself after a while. The caller decides what is fired; the button handles
 * waiting, failure and the way back to idle.
 */
import type { ReactNode } from 'react';
import { useEffect, useState } from 'react';
import type { CommandValues } from '#launcher/features/pickers/commands/command-params.ts';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { errorText } from '#shared/result.ts';
import { EditorIcon } from '../icons.ts';
import { Note } from '../pane.tsx';

export interface TestResult {
  ok: boolean;
  message: string;
}
export type TestEvent = (commandId: string, params: CommandValues) => Promise<TestResult>;

const SENT_SHOWN_MS = 3000;
const ERROR_SHOWN_MS = 6000;

interface Props {
  onTest: () => Promise<TestResult>;
  tooltip: string;
  label?: string;
  icon?: ReactNode;
  /** A success's message stands beside the button too. */
  showsNote?: boolean;
}

/** Fires once in the running game, and says how it went. */
export function TestButton({ onTest, tooltip, label, icon, showsNote }: Props) {
  const t = useT();
  // One value for all three states, so a result can't linger while a new test is being sent.
  const [state, setState] = useState<'idle' | 'sending' | TestResult>('idle');
  const result = typeof state === 'object' ? state : null;
  useEffect(() => {
    if (!result) return;
    const timer = setTimeout(() => setState('idle'), result.ok ? SENT_SHOWN_MS : ERROR_SHOWN_MS);
    // A new test or an unmount cancels the timer. Otherwise the timer of an old result could set a
    // later test back to idle.
    return () => clearTimeout(timer);
  }, [result]);

  const isSending = state === 'sending';
  async function run(): Promise<void> {
    // `aria-disabled` alone doesn't stop clicks, so a second one during a test is dropped here.
    if (isSending) return;
    setState('sending');
    // A rejected promise becomes a failed result; without this the button would stay on
    // "Sending…". An empty message shows as "Command failed".
    setState(await onTest().catch((error: unknown) => ({ ok: false, message: errorText(error, '') })));
  }

  const text = isSending ? t('Sending…') : (label ?? t('Test'));
  return (
    <>
      <Button
        size="small"
        title={tooltip}
        icon={result?.ok ? <EditorIcon name="check" /> : (icon ?? <EditorIcon name="play" />)}
        busy={isSending}
        aria-disabled={isSending || undefined}
        onClick={() => void run()}
      >
        <span aria-live="polite">{result?.ok ? t('Sent') : text}</span>
      </Button>
      {result?.ok && showsNote && <Note>{result.message}</Note>}
      {result && !result.ok && <Note role="alert">{result.message || t('Command failed')}</Note>}
    </>
  );
}
