import { useEffectEvent, useInsertionEffect } from 'react';
import { accountForgotten, authEvents } from '#launcher/data/sign-in.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { MappingWindowProps } from './props.ts';
import type { Session } from './session.ts';

interface KeptDraft {
  game: CatalogGame;
  target: MappingWindowProps['target'];
  session: Session;
}

let kept: KeptDraft | null = null;

/** The gift event that was being written when the sign-in expired. It waits for the same account to come back. */
export const keptDraft = {
  get: (): KeptDraft | null => kept,
  /** For a save that is answered after the expiry. Returns whether its gift event is kept. */
  amend(key: string, change: Partial<Session>): boolean {
    if (kept?.session.key !== key) return false;
    kept = { ...kept, session: { ...kept.session, ...change } };
    return true;
  },
};

accountForgotten.on((cause) => {
  if (cause !== 'expiry') kept = null;
});

/** Keeps what the open editor would lose. The editor has taken over what was kept before. */
export function useKeptDraft(draft: KeptDraft, isDirty: boolean): void {
  const keep = useEffectEvent(() => {
    if (isDirty) kept = draft;
  });
  // Maintenance hides the application, which would end a plain effect.
  useInsertionEffect(() => {
    kept = null;
    return authEvents.on(() => keep());
  }, []);
}
