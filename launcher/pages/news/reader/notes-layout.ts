import type { ReleaseItem } from '../feed/feed.ts';
import type { SplitNotes } from '../feed/notes.ts';
import { splitNotes } from '../feed/notes.ts';

const SHORT_NOTES = { belowLength: 400, lines: 6 };
const FEW_ENTRIES = 8;

/** Long notes, or many entries that stand in for them, are laid out in columns and paged sideways. */
export function notesLayout({
  body,
  entries,
}: Pick<ReleaseItem, 'body' | 'entries'>): SplitNotes & { isPaged: boolean } {
  const notes = splitNotes(body);
  const { rest } = notes;
  const isShort = rest.length < SHORT_NOTES.belowLength && rest.split('\n').length <= SHORT_NOTES.lines;
  return { ...notes, isPaged: body ? !isShort : entries.length > FEW_ENTRIES };
}
