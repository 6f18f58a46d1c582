/*
 * Builds the signed-in window once the list of games and the user's library have been read, and
 * shows a loading screen until then. The current view comes in from outside; tab, page, active
 * game and bug report source are derived from it on each render and not stored. Navigation goes
 * the other way: the bar, the page and the prompts call the shell, which is made from `setView`,
 * the account and the library. Release notes, prompts and the bug report button are siblings of
 * the page frame, so they can come and go without touching the page.
 */
import { useCallback, useEffect, useState } from 'react';
import { api } from '#launcher/data/api.ts';
import { useAppVersionInfo } from '#launcher/data/app-version.ts';
import type { AppView, PageView } from '#launcher/data/app-view.ts';
import { gameOpts } from '#launcher/data/games.ts';
import { useIsRead } from '#launcher/data/query.ts';
import { useTicketUnread } from '#launcher/data/tickets.ts';
import { useActivityCollector } from '#launcher/features/activity/collector.ts';
import { GameConnectionProvider } from '#launcher/features/live/game-connection-provider.tsx';
import { LiveGameProvider } from '#launcher/features/live/live-game-provider.tsx';
import { MuteWheelNotices } from '#launcher/features/lucky/mute-notices.ts';
import { LuckyNoticeToasts } from '#launcher/features/lucky/notice-toasts.ts';
import { drafts } from '#launcher/features/support/drafts.ts';
import { useMarkRoot } from '#launcher/kit/root-class.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { QuietTopBar } from '../chrome/bar/top-bar.tsx';
import { UpdateTitleBar } from '../chrome/update-title-bar.tsx';
import { QuietAppLoading } from '../screens/app-fallback.tsx';
import { ConnectionStrip } from '../screens/notices/connection-strip.tsx';
import styles from './authenticated-app.module.css';
import { BugReportButton } from './bug-report/bug-report-button.tsx';
import { LayerItem } from './layer-item.tsx';
import { ChangelogModal } from './lazy-prompts.ts';
import { MainContent } from './main-content.tsx';
import { getActiveGameId, getBugReportSource, getQuietPage, getQuietTab } from './page-facts.ts';
import type { AccountSnapshot } from './page-row.ts';
import { Prompts } from './prompts.tsx';
import { useIdlePrefetch } from './use-idle-prefetch.ts';
import { useReleaseNotes } from './use-release-notes.ts';
import { useLibrary, useShell } from './use-shell.ts';

interface Props {
  account: AccountSnapshot;
  view: PageView;
  setView: (view: AppView) => void;
  version: string | null;
  onLogout: () => void;
}

/** All that a signed-in streamer sees: the bar, one page, and what floats above it. */
export function AuthenticatedApp(props: Props) {
  // Stands before the early return because hooks may not be called conditionally. It is therefore
  // already mounted while the lists are loading.
  useActivityCollector();
  const hasGames = useIsRead(gameOpts.list);
  const hasLibrary = useIsRead(gameOpts.userGames);
  // `SignedInShell` isn't mounted before both lists are read, so its own hooks and effects can
  // count on a library from their first render.
  if (!hasGames || !hasLibrary) return <QuietAppLoading />;
  return (
    <GameConnectionProvider>
      <SignedInShell {...props} />
      <LuckyNoticeToasts />
      <MuteWheelNotices />
    </GameConnectionProvider>
  );
}

function SignedInShell({ account, view, setView, version, onLogout }: Props) {
  // Read once here and handed on: its ids decide the tab, the prefetch and the release notes, and
  // its playable games go to the live provider.
  const library = useLibrary();
  const { libraryIds, games } = library;
  const notes = useReleaseNotes(libraryIds);
  const { shell, isNavigating } = useShell({ account, library, setView });
  const { handle, platform, show, showPage } = shell;
  // Zero until the count has been read, so the bar shows no unread tickets rather than an unknown
  // number.
  const unread = useTicketUnread().data?.total ?? 0;
  // Set when the live provider asks for a handle, read by `Prompts`, and cleared through
  // `onHandleDone`. It lives here because the two are not parent and child.
  const [wantsHandle, setWantsHandle] = useState(false);

  useMarkRoot('quiet-launcher');
  useIdlePrefetch(platform, libraryIds);
  const activeGameId = getActiveGameId(view);
  // Depends on the kind and the game's id, not on the view object. A new view of the same page and
  // game, such as `game-info` after its `openNewMapping` flag is dropped, therefore sends nothing.
  useEffect(() => api.updatePresenceView(view.kind, activeGameId), [view.kind, activeGameId]);
  const { id: userId } = account.user;
  // The drafts live outside React, so they are told whose they are after mounting and again if
  // another user id comes in.
  useEffect(() => drafts.setOwner(userId), [userId]);
  const { dev } = useAppVersionInfo();
  // Nothing leads to the media view; developers reach it by the address.
  useEffect(() => {
    // The hash is read only when the effect runs: on mounting and when `dev` or `show` changes. A
    // `dev` that turns true after the first render still counts, whereas a hash typed later isn't
    // noticed by itself.
    if (dev && location.hash === '#media') show({ kind: 'media' });
  }, [dev, show]);

  // Keeps its identity as long as `show` does, so the bar isn't handed a new function on every
  // render.
  const openLucky = useCallback((widgetKind: LuckyKind) => show({ kind: 'lucky', widgetKind }), [show]);
  // The release notes know a game only by its id, while the shell opens a whole catalogue entry.
  // An id that isn't in `games` does nothing.
  const openKnownGame = (gameId: string) => {
    const game = games.find(({ id }) => id === gameId);
    if (game) shell.openGame(game);
  };

  // The bar sits inside the live provider, as do the page and the layers. For the release notes,
  // `wasOpened` is true only in mode `all`: if the modal fails there, the user gets an error
  // toast, and in another mode it closes silently with just a report. `notes.close` runs in both
  // cases, so the failed layer isn't kept as shown.
  return (
    <LiveGameProvider
      accountId={userId}
      libraryGames={library.playableGames}
      handle={handle}
      platform={platform}
      onSetLiveHandle={() => setWantsHandle(true)}
    >
      <div className={styles.frame}>
        <UpdateTitleBar />
        <QuietTopBar
          activeTab={getQuietTab(view, libraryIds)}
          activePage={getQuietPage(view)}
          handle={handle}
          platform={platform}
          unreadTicketCount={unread}
          version={version}
          onNavigate={showPage}
          onLogout={onLogout}
          onShowChangelog={notes.showAllReleases}
          onOpenLucky={openLucky}
          luckyActive={view.kind === 'lucky'}
        />
        <ConnectionStrip />
        <div className={styles.body}>
          <MainContent view={view} shell={shell} />
          {isNavigating && <div className={styles.navigating} aria-hidden />}
        </div>
      </div>
      {notes.shown && (
        <LayerItem name="release notes" wasOpened={notes.shown.mode === 'all'} onFailed={notes.close}>
          <ChangelogModal
            {...notes.shown}
            onClose={notes.close}
            onSeeAll={() => showPage('news')}
            onOpenGame={openKnownGame}
          />
        </LayerItem>
      )}
      <Prompts
        shell={shell}
        games={games}
        wantsHandle={wantsHandle}
        onHandleDone={() => setWantsHandle(false)}
      />
      <LayerItem name="bug report button">
        <BugReportButton
          source={getBugReportSource(view)}
          activeGameId={activeGameId}
          onMessageTeam={() => showPage('support')}
        />
      </LayerItem>
    </LiveGameProvider>
  );
}
