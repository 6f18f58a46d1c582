/*
 * Words an autosave's state for the shared status display; the error is passed on only while the
 * status is `error`, a retry flushes again, and without `idle` nothing is said before the first
 * edit.
 */
import type { useAutosave } from '#launcher/data/saving/autosave.ts';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { useT } from '#launcher/kit/text.ts';

interface Props {
  autosave: Pick<ReturnType<typeof useAutosave>, 'status' | 'error' | 'flush'>;
  /** What it says before the first edit. */
  idle?: string;
}

export function SaveIndicator({ autosave: { status, error, flush }, idle }: Props) {
  const t = useT();
  return (
    <SaveStatus
      status={status}
      words={{ idle: idle ?? null, saved: t('Saved'), error: t("Couldn't save") }}
      hint={status === 'error' ? error : null}
      onRetry={flush}
    />
  );
}
