import type { GameCommand } from '#shared/games/catalogue.ts';
import type { MappingDraft } from './draft/mapping-drafts.ts';
import { draftFromMapping, newMappingDraft } from './draft/mapping-drafts.ts';
import type { EventSection, MappingWindowProps } from './props.ts';

export type Pane = 'trigger' | 'event' | 'sound';
type Target = MappingWindowProps['target'];

/** The editing of one gift event. It is rebuilt whole when the window moves to another. */
export interface Session {
  key: string;
  draft: MappingDraft;
  /** What counts as stored. */
  baseline: MappingDraft;
  /** A command that is chosen again starts from these parameters. */
  initial: Pick<MappingDraft, 'commandId' | 'commandParams'>;
  /** A new gift event that a save has created while the window stayed open. */
  savedId: string | null;
  giftChosen: boolean;
  pane: Pane;
  /** Null: as stored. */
  bannerName: string | null;
  bannerShow: boolean | null;
  error: string;
  bannerError: string;
  /** Saves refused for a blank chat command since the last edit. */
  chatRefusals: number;
}

const paneOf = (section: EventSection): Pane => (section === 'audio' ? 'sound' : section);
export const sectionOf = (pane: Pane): EventSection => (pane === 'sound' ? 'audio' : pane);

export const keyOf = (target: Target): string =>
  target.mode === 'edit' ? `edit:${target.mapping.id}` : `new:${target.commandId ?? ''}`;

export interface DraftContext {
  commands: readonly GameCommand[];
  minLikes: number;
  priorityDefault: number;
}

export function startSession(target: Target, context: DraftContext): Session {
  const draft =
    target.mode === 'edit'
      ? draftFromMapping(target.mapping, context)
      : newMappingDraft({ ...context, initialCommandId: target.commandId, initialParams: target.params });
  return {
    key: keyOf(target),
    draft,
    baseline: draft,
    initial: draft,
    savedId: null,
    giftChosen: target.mode === 'edit',
    pane: target.mode === 'edit' ? paneOf(target.section) : 'trigger',
    bannerName: null,
    bannerShow: null,
    error: '',
    bannerError: '',
    chatRefusals: 0,
  };
}

/** Takes over the stored switch, unless the streamer has set it here. */
export function withSwitch(session: Session, enabled: boolean): Session {
  const { draft, baseline } = session;
  if (draft.enabled !== baseline.enabled || baseline.enabled === enabled) return session;
  return { ...session, draft: { ...draft, enabled }, baseline: { ...baseline, enabled } };
}

export const edited = (session: Session, patch: Partial<MappingDraft>): Session => ({
  ...session,
  draft: { ...session.draft, ...patch },
  error: '',
  chatRefusals: 0,
});
