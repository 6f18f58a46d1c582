/*
 * Answers the shell's questions about a view by reading its row in `PAGES`. A row may give a fixed
 * value, a function of the view, or nothing, and these functions reduce all three to one plain
 * result, so callers needn't know which it was.
 */
import type { PageView } from '#launcher/data/app-view.ts';
import { DASHBOARD_VIEW } from '#launcher/data/app-view.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { AccountPage, PageRow, QuietTab } from './page-row.ts';
import { PAGES } from './page-table.tsx';

/** The row of a view, in whose functions that very view fits. */
export const rowOf = (view: PageView): PageRow => PAGES[view.kind] as PageRow;

export function getQuietTab(view: PageView, libraryIds: ReadonlySet<string>): QuietTab | null {
  const { tab } = rowOf(view);
  // A row without a tab, such as `media`, gives null, and no tab is marked.
  return (typeof tab === 'function' ? tab(view, libraryIds) : tab) ?? null;
}

export const getQuietPage = (view: PageView): AccountPage | null => rowOf(view).accountPage ?? null;

export const quietPageTitle = (view: PageView, t: Translate): string => rowOf(view).title(t, view);

/**
 * `likes-goal-editor` leads back to the overlays; `library` names no target and leads home.
 */
export const getBackTarget = (view: PageView): PageView => rowOf(view).back?.(view) ?? DASHBOARD_VIEW;

export function getBugReportSource(view: PageView): string {
  const { bugReportSource } = rowOf(view);
  return typeof bugReportSource === 'function' ? bugReportSource(view) : bugReportSource;
}

export function pageKeyOf(view: PageView): string {
  // The kind fills in only where the row has no key: `library` gives "library", while `jumpscare`
  // gives "soundboard", the key it shares.
  const { pageKey = view.kind } = rowOf(view);
  return typeof pageKey === 'function' ? pageKey(view) : pageKey;
}

/** The game that a view is about. */
export const getActiveGameId = (view: PageView): string | null => ('game' in view ? view.game.id : null);
