import { createEmitter } from '#launcher/kit/observable.ts';

/** "logout": a session ended without the streamer asking for it. */
export const authEvents = createEmitter<'logout'>();

/** The sign-in that the interface knows of. Each one ends once: by a log-out, or by itself. */
let count = 0;
let userId: string | null = null;

/** A name for the present sign-in, to tell what was begun under an earlier one. */
export const currentSignIn = (): number => count;

/** Answers whether another sign-in has begun with this account. */
export function noteSignedIn(id: string): boolean {
  if (id === userId) return false;
  userId = id;
  count += 1;
  return true;
}

/** Answers whether there was one to end. */
export function endSignIn(): boolean {
  const wasSignedIn = userId !== null;
  userId = null;
  return wasSignedIn;
}
