import type { LiveSender, LiveUser } from '#shared/live/events.ts';
import { senderFromUser, UNKNOWN_VIEWER } from '#shared/live/events.ts';

/** Invisible marks that reverse the reading direction of what follows, and halves of characters: many tools fail at them. */
const UNREADABLE = /[\u202A-\u202E\u2066-\u2069\p{Cs}]/gu;
const NOTHING_TO_SEE = /^[\s\u2800\p{Default_Ignorable_Code_Point}]*$/u;

function readable(name: string | null): string | null {
  const text = name?.replace(UNREADABLE, '') ?? '';
  return NOTHING_TO_SEE.test(text) ? null : text;
}

/** The user with names that can stand in a sentence; one that shows nothing is none. */
export const withReadableNames = (user: LiveUser | null): LiveUser | null =>
  user && { ...user, handle: readable(user.handle), displayName: readable(user.displayName) };

/** The viewer behind an event. */
export interface Viewer {
  user: LiveUser | null | undefined;
  sender: LiveSender;
  /** In activity lines and for the streamer's tools: the handle comes first. */
  name: string;
}

export const viewerOf = (user: LiveUser | null | undefined): Viewer => ({
  user,
  sender: senderFromUser(user),
  name: user?.handle || user?.displayName || UNKNOWN_VIEWER,
});

/** The key of a viewer's cooldowns. Null for a viewer who couldn't be recognised again. */
export function viewerIdentity(user: LiveUser | null | undefined): string | null {
  const id = user?.id?.trim();
  if (id) return `id:${id}`;
  const handle = user?.handle?.trim().replace(/^@/, '').toLowerCase();
  return handle ? `handle:${handle}` : null;
}
