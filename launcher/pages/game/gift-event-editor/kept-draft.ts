import { createKeptDraft } from '#launcher/data/saving/kept-draft.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { MappingWindowProps } from './props.ts';
import type { Session } from './session.ts';

interface KeptGiftEvent {
  game: CatalogGame;
  target: MappingWindowProps['target'];
  session: Session;
}

export const keptGiftEvent = createKeptDraft<KeptGiftEvent>(({ game }) => ({ kind: 'game-info', game }));

/** For a save that is answered after the expiry. Returns whether its gift event is kept. */
export function amendKept(key: string, change: Partial<Session>): boolean {
  const { current } = keptGiftEvent;
  if (current?.session.key !== key) return false;
  keptGiftEvent.current = { ...current, session: { ...current.session, ...change } };
  return true;
}
