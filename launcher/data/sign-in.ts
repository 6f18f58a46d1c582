import { createEmitter } from '#launcher/kit/observable.ts';

/** "logout": a session ended without the streamer asking for it. */
export const authEvents = createEmitter<'logout'>();

/** Whatever holds an account's data outside the query cache lets go of it now. */
export const accountForgotten = createEmitter();

/** The current sign-in. Each one ends once, by log-out or by expiry. */
let count = 0;
let userId: string | null = null;

/** A generation number, to recognise work that began under an earlier sign-in. */
export const currentSignIn = (): number => count;

export const signedInUser = (): string | null => userId;

/** Returns whether this starts a new sign-in. */
export function noteSignedIn(id: string): boolean {
  if (id === userId) return false;
  userId = id;
  count += 1;
  return true;
}

/** Returns whether somebody was signed in. */
export function endSignIn(): boolean {
  const wasSignedIn = userId !== null;
  userId = null;
  return wasSignedIn;
}
