import { useT } from '#launcher/kit/text.ts';
import type { ChromeUpdateView } from '../notices/update-view.ts';

/** The update in two or three words, for a button. */
export function useUpdateLabel(update: ChromeUpdateView): string {
  const t = useT();
  if (update.kind === 'downloading') return t('Updating {percent}%', { percent: update.percent });
  return update.kind === 'ready' ? t('Restart to update') : t('Update failed');
}
