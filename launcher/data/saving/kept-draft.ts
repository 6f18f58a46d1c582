import { useEffectEvent, useInsertionEffect } from 'react';
import type { PageView } from '../app-view.ts';
import { accountForgotten, authEvents } from '../sign-in.ts';

/** What was being written when the sign-in expired, for an editor with a button that saves. */
export interface KeptDraft<T> {
  current: T | null;
}

const pages: (() => PageView | null)[] = [];

/** The page on which an expired sign-in has interrupted an editor. */
export const interruptedPage = (): PageView | null =>
  pages.reduce<PageView | null>((found, pageOf) => found ?? pageOf(), null);

/** Make it at module level: the draft waits for the same account to come back, which then finds it on its page. */
export function createKeptDraft<T>(pageOf: (draft: T) => PageView): KeptDraft<T> {
  const kept: KeptDraft<T> = { current: null };
  pages.push(() => kept.current && pageOf(kept.current));
  accountForgotten.on((cause) => {
    if (cause !== 'expiry') kept.current = null;
  });
  return kept;
}

/** Keeps what the open editor would lose. The editor has taken over what was kept before. */
export function useKeptDraft<T>(kept: KeptDraft<T>, draft: T, isDirty: boolean): void {
  const keep = useEffectEvent(() => {
    if (isDirty) kept.current = draft;
  });
  // Maintenance hides the application, which would end a plain effect.
  useInsertionEffect(() => {
    kept.current = null;
    return authEvents.on(() => keep());
  }, [kept]);
}
