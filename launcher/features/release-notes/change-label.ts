import type { Translate } from '#launcher/kit/text.ts';
import { capitalise } from '#shared/text.ts';

/** What kind of change an entry is; empty for an unknown one. */
export function changeLabel(type: string, t: Translate): string {
  if (type === 'feature') return t('New');
  if (type === 'improvement') return t('Improved');
  // The key "Fix" is the verb on a button; its small twin is the noun.
  return type === 'fix' ? capitalise(t('fix')) : '';
}
