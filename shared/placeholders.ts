/** What the streamer's texts and addresses may say of a viewer. */
export type ViewerWords = { nickname?: string; username?: string; userPicture?: string };

export const VIEWER_PLACEHOLDER = /\{(nickname|username|userPicture)\}/gi;

/**
 * Puts the viewer into a text; what nothing is known of stays as it was. One pass, so that a viewer called "{username}"
 * or "$&" stays called that.
 */
export function fillPlaceholders(text: string, { nickname, username, userPicture }: ViewerWords): string {
  const words: Record<string, string | undefined> = { nickname, username, userpicture: userPicture };
  return text.replace(VIEWER_PLACEHOLDER, (whole, name: string) => words[name.toLowerCase()] ?? whole);
}
