import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { CoinRange } from '#launcher/features/rules/coin-range.ts';
import type { ScareDraft, SoundDraft } from '../model/drafts.ts';

export interface KeptRule<Draft> {
  /** What the draft started from. */
  opened: Draft;
  draft: Draft;
}

export const keptSound = createKeptDraft<KeptRule<SoundDraft>>(() => ({ kind: 'soundboard' }));
export const keptScare = createKeptDraft<KeptRule<ScareDraft>>(() => ({ kind: 'jumpscare' }));
/** The sounds chosen by gift size. */
export const keptSizes = createKeptDraft<ReadonlyMap<CoinRange, string>>(() => ({ kind: 'soundboard' }));
