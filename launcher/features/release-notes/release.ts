import { parseDay } from '#launcher/kit/format.ts';
import type { Changelog } from '#shared/app/content.ts';

/** What changed in one release of the application, or of one game's mod. */
export type ChangelogRelease = Omit<Changelog, 'id'> & { id?: string };

/** Whose release it is: a game's id, or "desktop" for the application. */
export const targetOf = ({ target }: ChangelogRelease): string => target || 'desktop';

/** One game's releases, newest first; of two of one day, the later published. */
export const releasesOf = (all: readonly ChangelogRelease[], gameId: string): ChangelogRelease[] =>
  all
    .filter(({ target }) => target === gameId)
    .sort((a, b) => parseDay(b.date) - parseDay(a.date) || parseDay(b.publishedAt) - parseDay(a.publishedAt));
