import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { ScareDraft, SoundDraft } from '../model/drafts.ts';

export interface KeptRule<Draft> {
  /** What the draft started from. */
  opened: Draft;
  draft: Draft;
}

export const keptSound = createKeptDraft<KeptRule<SoundDraft>>(() => ({ kind: 'soundboard' }));
export const keptScare = createKeptDraft<KeptRule<ScareDraft>>(() => ({ kind: 'jumpscare' }));
