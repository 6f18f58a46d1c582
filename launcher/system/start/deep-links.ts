import type { ResetTokens } from '#launcher/data/app-view.ts';

export type DeepLink = { kind: 'reset-password'; tokens: ResetTokens } | { kind: 'hand-over' };

let waiting: DeepLink | null = null;
let take: ((link: DeepLink) => void) | null = null;

function deliver(link: DeepLink): void {
  if (take) take(link);
  else waiting = link;
}

/** Comes first of all: a link may be what has started the application, and it is told only once. */
export function listenForDeepLinks(): void {
  window.api.onResetPasswordDeepLink((tokens) => deliver({ kind: 'reset-password', tokens }));
  window.api.onImpersonateDeepLink(() => deliver({ kind: 'hand-over' }));
}

/** Hands over the newest link, now or when it comes. Returns what ends it. */
export function takeDeepLinks(taker: (link: DeepLink) => void): () => void {
  take = taker;
  if (waiting) taker(waiting);
  waiting = null;
  return () => {
    take = null;
  };
}
