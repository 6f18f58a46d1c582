import type { Changelog } from '#shared/app/content.ts';

/** What changed in one release of the application, or of one game's mod. */
export type ChangelogRelease = Omit<Changelog, 'id'> & { id?: string };

/** Whose release it is: a game's id, or "desktop" for the application. */
export const targetOf = ({ target }: ChangelogRelease): string => target || 'desktop';
