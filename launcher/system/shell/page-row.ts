import type { ReactNode } from 'react';
import type { PageKind, PageView, PageViews, PlainPageKind } from '#launcher/data/app-view.ts';
import type { Translate } from '#launcher/kit/text.ts';
import type { Account } from '#shared/account/account.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { TikTokRegion } from '#shared/live/tiktok-regions.ts';

/** The tabs of the top bar. */
export type QuietTab = 'dashboard' | 'library' | 'soundboard' | 'overlays' | 'tts';
/** The pages of the account menu. */
export type AccountPage = 'support' | 'webhooks' | 'settings' | 'news';

/** Whom the shell is for. */
export type AccountSnapshot = Account;

/** What the shell offers its pages. */
export interface ShellForPages {
  account: AccountSnapshot;
  handle: string | null;
  platform: LivePlatform;
  /** The games of the streamer's library. */
  libraryIds: ReadonlySet<string>;
  giftRegions: readonly TikTokRegion[];
  show: (view: PageView) => void;
  /** Shows a page that needs no more than its name. */
  showPage: (kind: PlainPageKind) => void;
  openGame: (game: CatalogGame) => void;
  /** Completes when the game is in the library. */
  addGame: (game: CatalogGame) => Promise<void>;
  removeGame: (gameId: string) => Promise<unknown>;
  /** Reads the account again after it was changed. */
  refreshAccount: () => void;
}

/** All that the application knows about a page. */
export interface PageRow<V extends PageView = PageView> {
  title: (t: Translate, view: V) => string;
  /** The tab under which it lies. */
  tab?: QuietTab | ((view: V, libraryIds: ReadonlySet<string>) => QuietTab);
  accountPage?: AccountPage;
  /** Where Back leads: home, unless it is said. */
  back?: (view: V) => PageView;
  /**
   * A new key moves the focus to the page's heading. Two routes of one page share theirs, so that the focus stays on
   * the tab or row that was pressed. The view's kind, unless it is said.
   */
  pageKey?: string | ((view: V) => string);
  /** English: bug reports name the page by it. */
  bugReportSource: string | ((view: V) => string);
  /** A page of the older look: it stands in a column, and the shell draws its way back. */
  isClassic?: true;
  render: (view: V, shell: ShellForPages) => ReactNode;
}

export type PageTable = { [K in PageKind]: PageRow<PageViews[K]> };
