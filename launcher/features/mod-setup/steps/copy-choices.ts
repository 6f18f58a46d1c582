/*
 * Turns a game's setup status into the list of copies the user can pick from. Detected copies come
 * first, in the order given, followed by the folder in use if it isn't among them. Each is then
 * marked as blocked or selected by the store checks.
 */
import type { Translate } from '#launcher/kit/text.ts';
import type { GameSetupState } from '#shared/games/game-setup.ts';
import type { StoreRefusals } from '../store-checks.ts';
import { installChoiceRequired, isSamePath, isStoreBlocked } from '../store-checks.ts';

export interface CopyChoice {
  path: string;
  source: GameSetupState['installSource'];
  title: string;
  blocked: boolean;
  selected: boolean;
}

/**
 * Any source other than xbox, epic or manual gets the Steam title, including a missing one.
 */
function recordedTitle(t: Translate, source: CopyChoice['source'], name: string): string {
  if (source === 'xbox') return t('Xbox app — {name}', { name });
  if (source === 'epic') return t('Epic Games — {name}', { name });
  return source === 'manual' ? t('Your folder — {name}', { name }) : t('Steam — {name}', { name });
}

/** The detected copies, and the folder in use where no search finds it. */
export function copyChoices(
  t: Translate,
  name: string,
  status: GameSetupState,
  refusals: StoreRefusals,
): CopyChoice[] {
  const { installPath, installSource, detectedInstalls } = status;
  const copies: Pick<CopyChoice, 'path' | 'source' | 'title'>[] = detectedInstalls.map(
    ({ path, source, label }) => ({ path, source, title: `${label} — ${name}` }),
  );
  // Compared with isSamePath rather than as plain strings, so the folder in use is judged the same
  // way here as for the selection below.
  if (installPath && !copies.some(({ path }) => isSamePath(path, installPath)))
    copies.push({ path: installPath, source: installSource, title: recordedTitle(t, installSource, name) });
  // While a choice is still required, no copy is marked as selected, not even the one at
  // installPath.
  const isChoosing = installChoiceRequired(status, refusals);
  return copies.map((copy) => ({
    ...copy,
    blocked: isStoreBlocked(copy.source, refusals),
    selected: !isChoosing && isSamePath(copy.path, installPath),
  }));
}
