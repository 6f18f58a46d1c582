import { YouTubeMessageMapper } from './message-mapper.ts';

/** How far one live chat was read, and what is known of its messages. */
export interface YouTubeChatPosition {
  readonly chatId: string;
  /** Empty: the next answer begins with what was written before. */
  pageToken: string;
  /** When the newest message that was read was written; null before the first answer. */
  readUntil: number | null;
  readonly mapper: YouTubeMessageMapper;
}

/** Goes on where the session's last connector was, so that no gift falls into the gap. */
export function chatPosition(resume: { youtube?: YouTubeChatPosition }, chatId: string): YouTubeChatPosition {
  if (resume.youtube?.chatId !== chatId) {
    resume.youtube = { chatId, pageToken: '', readUntil: null, mapper: new YouTubeMessageMapper() };
  }
  return resume.youtube;
}
