import { createEmitter } from '#launcher/kit/observable.ts';

/** "logout": a session ended without the streamer asking for it. */
export const authEvents = createEmitter<'logout'>();

/**
 * Whatever holds an account's data outside the query cache lets go of it now. After an "expiry", unsaved edits may wait
 * for the same account to come back; "discard" gives them up, though the account may still come back.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: an event without a cause can be left out.
export const accountForgotten = createEmitter<'expiry' | 'discard' | void>();

/** The account is back after an expiry: its unsaved edits can be saved. */
export const accountReturned = createEmitter();

let accounts = 0;
accountForgotten.on((cause) => {
  if (cause !== 'expiry') accounts += 1;
});

/** For work of several requests: the returned function tells whether the next one would still reach this account. */
export function markAccount(): () => boolean {
  const mine = accounts;
  return () => mine === accounts;
}

/** The current sign-in. Each one ends once, by log-out or by expiry. */
let count = 0;
let userId: string | null = null;
let lastUserId: string | null = null;

/** A generation number, to recognise work that began under an earlier sign-in. */
export const currentSignIn = (): number => count;

/** Returns whose sign-in this starts, compared with the last one; null when it goes on. */
export function noteSignedIn(id: string): 'same account' | 'other account' | null {
  if (id === userId) return null;
  const isBack = id === lastUserId;
  userId = lastUserId = id;
  count += 1;
  return isBack ? 'same account' : 'other account';
}

export const isSignedIn = (): boolean => userId !== null;

/** Returns whether somebody was signed in. */
export function endSignIn(): boolean {
  const wasSignedIn = isSignedIn();
  userId = null;
  return wasSignedIn;
}
