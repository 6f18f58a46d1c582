/*
 * Defines where unfinished edits of triggers, commands, challenges and picks are kept, each tied
 * to the widget kind and game it was made for. `keptFor` hands a draft back only when both match,
 * so an edit begun for one profile can't open in another.
 */
import type { KeptDraft } from '#launcher/data/saving/kept-draft.ts';
import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { GameCommand } from '#shared/games/catalogue.ts';
import type { LuckyKind, LuckyTrigger } from '#shared/lucky/live-config.ts';
import type { LuckyChallengeEntry, LuckyCommandEntry } from '#shared/lucky/records.ts';
import type { TriggerDraft } from './settings/trigger-rules.ts';

/** The profile that the page shows. */
export interface Place {
  kind: LuckyKind;
  gameId: string | undefined;
}

/** Null while no command is chosen. */
export type CommandDraft = Omit<LuckyCommandEntry, 'commandId'> & { commandId: string | null };

/**
 * In the returned place, `kind` is the fixed word "lucky" and the widget's own kind moves to
 * `widgetKind`.
 */
const createPlacedDraft = <T>() =>
  createKeptDraft<Place & T>(({ kind, gameId }) => ({ kind: 'lucky', widgetKind: kind, gameId }));

export const keptTrigger = createPlacedDraft<{ edited: LuckyTrigger | undefined; draft: TriggerDraft }>();
/**
 * The entry is kept beside its draft because the draft alone may have no command id.
 */
export const keptCommand = createPlacedDraft<{ entry: LuckyCommandEntry; draft: CommandDraft }>();
export const keptChallenge = createPlacedDraft<{ entry: LuckyChallengeEntry; draft: LuckyChallengeEntry }>();
export const keptPicks = createPlacedDraft<{ ticked: readonly GameCommand[] }>();

/** What was kept for this very profile. */
export const keptFor = <T extends Place>({ current }: KeptDraft<T>, { kind, gameId }: Place): T | null =>
  current?.kind === kind && current.gameId === gameId ? current : null;
