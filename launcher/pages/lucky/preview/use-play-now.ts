/*
 * Runs one play request at a time: save, check that the page is still there, send, then tell the
 * outcome in a short note. `playNow` guards the run and owns the busy state, while `attempt` does
 * the work and turns each outcome it handles into a note. A skipped play is a warning, not an
 * error.
 */
import { useRef, useState } from 'react';
import { useLuckyPlayNow } from '#launcher/data/lucky-queue.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { useT } from '#launcher/kit/text.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import { useShortNote } from '#launcher/kit/use-short-note.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyPlayNowResult } from '#shared/lucky/queue-state.ts';
import { errorText } from '#shared/result.ts';

const NOTE_MS = 6000;

type Play = { kind: LuckyKind; gameId: string; fireEvent: boolean };
type Note = { tone: 'info' | 'warn'; title: string };

/**
 * A missing `ahead` reads as 0. Skips with a reason other than the two named ones share the last
 * text.
 */
function playNowText({ status, reason, ahead = 0 }: LuckyPlayNowResult, t: Translate): string {
  if (status === 'playing') return t('Playing');
  if (status === 'queued') return t('Queued ({count} ahead)', { count: ahead });
  if (reason === 'no_eligible') return t('Skipped: no events are ready');
  return reason === 'queue_busy'
    ? t('Skipped: a play is already running or the queue is full')
    : t('Skipped: the play was refused');
}

/** The play is drawn from what is stored, so nothing is sent unless `flush` has saved all that the streamer sees. */
export function usePlayNow(flush: () => Promise<boolean>) {
  const t = useT();
  const { mutateAsync: send } = useLuckyPlayNow();
  const [note, showNote] = useShortNote<Note | null>(NOTE_MS);
  const [isBusy, setBusy] = useState(false);
  // A ref changes at once, while `isBusy` is seen only after the next render; two quick presses
  // would both pass a check on the state.
  const isRunning = useRef(false);
  const isMounted = useIsMounted();

  async function attempt(play: Play): Promise<Note | null> {
    if (!(await flush())) return { tone: 'warn', title: t("Couldn't save") };
    // The saves may take a while, and a play must not start for a page or game that was left
    // meanwhile.
    if (!isMounted()) return null;
    try {
      const result = await send(play);
      return { tone: result.status === 'skipped' ? 'warn' : 'info', title: playNowText(result, t) };
    } catch (error) {
      // The empty fallback lets the generic text take over when the error has no message of its
      // own.
      return { tone: 'warn', title: errorText(error, '') || t('Something went wrong') };
    }
  }

  async function playNow(play: Play): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    // Clears the previous outcome, so it isn't read as the answer to this press.
    showNote(null);
    showNote(await attempt(play));
    setBusy(false);
    isRunning.current = false;
  }

  return { playNow, isBusy, note };
}
