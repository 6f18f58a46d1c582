import { useEffect, useState } from 'react';
import { saveOverlayElements } from '#launcher/data/classic-overlays.ts';
import { notifyFailure } from '#launcher/data/notify-failure.ts';
import { useAutosave } from '#launcher/data/saving/autosave.ts';
import { useIsMounted } from '#launcher/kit/use-is-mounted.ts';
import type { ClassicOverlay } from '#shared/rules/classic-overlays.ts';
import type { LikesGoalConfig } from '#shared/rules/likes-goal.ts';
import { parseLikesGoalConfig } from '#shared/rules/likes-goal.ts';

const SAVE_DEBOUNCE_MS = 500;
const SAVED_INDICATOR_MS = 1500;

/** "Saved" goes away by itself. */
function useFadingStatus<Status extends string>(status: Status): Status | 'idle' {
  const [hasFaded, setFaded] = useState(false);
  useEffect(() => {
    if (status !== 'saved') return setFaded(false);
    const timer = setTimeout(() => setFaded(true), SAVED_INDICATOR_MS);
    return () => clearTimeout(timer);
  }, [status]);
  return status === 'saved' && hasFaded ? 'idle' : status;
}

/** The bar is addressed by its position: a save may give the elements new ids. */
export function useBarDraft({ id, elements }: ClassicOverlay, position: number) {
  const isMounted = useIsMounted();

  async function save(config: LikesGoalConfig): Promise<void> {
    const edited = elements.map((element, at) =>
      at === position ? { ...element, config: JSON.stringify(config) } : element,
    );
    try {
      await saveOverlayElements({ id, elements: edited });
    } catch (error) {
      // Once the view has closed, the autosave reports it.
      if (isMounted()) notifyFailure(error);
      throw error;
    }
  }

  const stored = parseLikesGoalConfig(elements[position]?.config);
  const key = ['likes-goal', id, String(position)];
  const { draft, setDraft, status, flush } = useAutosave(key, stored, save, SAVE_DEBOUNCE_MS);
  return {
    draft,
    flush,
    status: useFadingStatus(status),
    change: (patch: Partial<LikesGoalConfig>) => setDraft((last) => ({ ...last, ...patch })),
  };
}
