import type { Translate } from '#launcher/kit/text.ts';
import { parseStatusLine } from '#shared/live/status-lines.ts';

const NOT_LIVE = /not online|isn['’]t online|not live\b/i;

/** The platform says that nobody is live, in English. The streamer has to start there first. */
export const saysNotLive = (line: string): boolean => NOT_LIVE.test(line);

/** How a connection goes or why it failed, in the streamer's language. What the service words itself stays as it is. */
export function statusWords(line: string, t: Translate): string {
  const known = parseStatusLine(line);
  return known ? t(known.key, known.params) : line;
}
