import type { LiveSender, LiveUser } from '#shared/live/events.ts';
import { senderFromUser, UNKNOWN_VIEWER } from '#shared/live/events.ts';

/** Somebody who did something, as the effects want to know them. */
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

/** For cooldowns of single viewers. Null: nobody who could be recognised again. */
export function viewerIdentity(user: LiveUser | null | undefined): string | null {
  const id = user?.id?.trim();
  if (id) return `id:${id}`;
  const handle = user?.handle?.trim().replace(/^@/, '').toLowerCase();
  return handle ? `handle:${handle}` : null;
}
