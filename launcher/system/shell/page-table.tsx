/*
 * Maps each kind of view to what the shell must know about it and to the function that renders it.
 * `PageTable` demands a row for every kind and types each row by its own view, so a forgotten page
 * doesn't compile. The render functions connect pages with the shell: pages receive callbacks and
 * don't navigate by themselves. Home and the lucky gate are imported directly, while the other
 * pages come from `lazyPages` and may suspend, so they need the boundary around them.
 */
import type { PageViews } from '#launcher/data/app-view.ts';
import { useBetweenLayers } from '#launcher/kit/layers/use-between-layers.ts';
import type { Translate } from '#launcher/kit/text.ts';
import { QuietHome } from '#launcher/pages/home/index.tsx';
import { LuckyGate } from '#launcher/pages/lucky/gate.tsx';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import { lazyPages } from './lazy-pages.ts';
import type { PageRow, PageTable, ShellForPages } from './page-row.ts';

const {
  QuietLibrary,
  GameInfoPage,
  QuietDiscoveryPage,
  QuietBannerEditor,
  QuietOverlaysPage,
  LikesGoalEditorView,
  MediaView,
  LuckyWidgetView,
  QuietTtsPage,
  QuietSoundsPage,
  QuietWebhooksPage,
  QuietSupportPage,
  QuietSettingsPage,
  QuietNewsPage,
  QuietMuteWheelPage,
} = lazyPages;

/**
 * Shared by two kinds that show one page. The type leaves out `bugReportSource`, so each row that
 * spreads this has to name its own. The common `pageKey` keeps the focus where it is when the user
 * switches between the two.
 */
const soundsPage: Omit<PageRow<PageViews['soundboard' | 'jumpscare']>, 'bugReportSource'> = {
  title: (t) => t('Darade & Vodire'),
  tab: 'soundboard',
  pageKey: 'soundboard',
  // The kind itself tells the page which half to focus, and `onSwitch` takes `showPage` as it is,
  // since both kinds need no more than their name.
  render: ({ kind }, { showPage }) => (
    <QuietSoundsPage focus={kind} onOpenAudioSettings={() => showPage('settings')} onSwitch={showPage} />
  ),
};

/**
 * Leaves out `back`, because the two rows differ there: the support page falls back to home, and a
 * ticket leads to the support page.
 */
const supportPage: Omit<PageRow<PageViews['support' | 'support-ticket']>, 'back'> = {
  title: (t) => t('Help & support'),
  accountPage: 'support',
  pageKey: 'support',
  bugReportSource: 'Support',
  // One function serves both kinds. Without a ticket in the view, `ticketId` is undefined. Opening
  // a ticket goes through `show`, as its view needs an id that `showPage` can't carry.
  render: (view, { show, showPage }) => (
    <QuietSupportPage
      ticketId={view.kind === 'support-ticket' ? view.ticketId : undefined}
      onOpenTicket={(ticketId) => show({ kind: 'support-ticket', ticketId })}
      onBack={() => showPage('dashboard')}
    />
  ),
};

/**
 * Every kind other than `wheel` gets the second title, so a third kind would need a case of its
 * own here and in the row's `bugReportSource`.
 */
const luckyTitle = (t: Translate, kind: LuckyKind) =>
  kind === 'wheel' ? t('Verer Edive') : t('Zeriv Odedo');

/** Keyed by its game, so that each starts with fresh state. */
function GamePage({ view, shell }: { view: PageViews['game-info']; shell: ShellForPages }) {
  // The flag is a request for one time. Once the mapping has opened, `onNewMappingOpened` shows
  // the same game without the flag, so a later render doesn't ask again. The game's id and thus
  // the key stay the same, and the page keeps its state.
  const { game, openNewMapping = false } = view;
  const isInLibrary = useBetweenLayers(shell.libraryIds.has(game.id));
  const onBack = () => shell.showPage('library');
  // A game outside the library is shown on the discovery page, where it can be added. Adding it
  // puts its id into `libraryIds`, and the same view then turns into the game page without any
  // navigation; removing it goes the opposite way.
  if (!isInLibrary) return <QuietDiscoveryPage game={game} onBack={onBack} onAdd={shell.addGame} />;
  return (
    <GameInfoPage
      game={game}
      isInLibrary
      handle={shell.handle}
      platform={shell.platform}
      onBack={onBack}
      onAdd={shell.addGame}
      onRemove={shell.removeGame}
      onOpenBannerOverlay={(game, cardId) => shell.show({ kind: 'banner-overlay-editor', game, cardId })}
      openNewMapping={openNewMapping}
      onNewMappingOpened={() => shell.show({ kind: 'game-info', game })}
    />
  );
}

/** Every page, once. A new one is a row here and a folder of its own. */
export const PAGES: PageTable = {
  dashboard: {
    title: (t) => t('Play'),
    tab: 'dashboard',
    bugReportSource: 'Dashboard',
    // `showPage` suffices for pages known by their name alone. A lucky page also needs its
    // `widgetKind`, hence `show` with a whole view.
    render: (_, { openGame, addGame, showPage, show }) => (
      <QuietHome
        onOpenGame={openGame}
        onAddGame={addGame}
        onNavigate={showPage}
        onOpenLucky={(widgetKind) => show({ kind: 'lucky', widgetKind })}
        onOpenMuteWheel={() => showPage('mute-wheel')}
      />
    ),
  },
  library: {
    title: (t) => t('Library'),
    tab: 'library',
    bugReportSource: 'Game Library',
    render: (_, { openGame, addGame }) => <QuietLibrary onSelectGame={openGame} onAddGame={addGame} />,
  },
  'game-info': {
    title: (_, { game }) => game.name,
    // A game in the library belongs to the Play tab, another one to the Library tab. The marked
    // tab can therefore change while the view stays, when the game is added or removed.
    tab: ({ game }, libraryIds) => (libraryIds.has(game.id) ? 'dashboard' : 'library'),
    // Going from one game to another changes the key and moves the focus to the new heading.
    // Dropping `openNewMapping` for the same game doesn't.
    pageKey: ({ game }) => `game:${game.id}`,
    bugReportSource: ({ game }) => game.name,
    // The key makes React mount a new page for another game, so nothing typed or selected for the
    // first one is carried over.
    render: (view, shell) => <GamePage key={view.game.id} view={view} shell={shell} />,
  },
  'banner-overlay-editor': {
    title: (_, { game }) => game.name,
    tab: 'dashboard',
    // The same target as the editor's own `onBack`; keep the two alike, since the page's error
    // boundary uses this one.
    back: ({ game }) => ({ kind: 'game-info', game }),
    bugReportSource: ({ game }) => `${game.name} - Banner Overlay Editor`,
    // Keyed by game and card, so opening another card of the same game also starts a new editor.
    // Adding a gift event leaves for the game page with `openNewMapping` set, which asks it to
    // open a new mapping on arrival.
    render: ({ game, cardId }, { show }) => (
      <QuietBannerEditor
        key={`${game.id} ${cardId}`}
        game={game}
        initialCardId={cardId}
        onBack={() => show({ kind: 'game-info', game })}
        onAddGiftEvent={() => show({ kind: 'game-info', game, openNewMapping: true })}
      />
    ),
  },
  media: {
    // Has neither tab nor account page, so nothing is marked in the bar. As a classic page it gets
    // its Back button from the shell, and that leads home.
    title: (t) => t('Media'),
    bugReportSource: 'Media',
    isClassic: true,
    render: () => <MediaView />,
  },
  soundboard: { ...soundsPage, bugReportSource: 'Soundboard' },
  jumpscare: { ...soundsPage, bugReportSource: 'Jumpscare' },
  webhooks: {
    title: (t) => t('Webhooks'),
    accountPage: 'webhooks',
    bugReportSource: 'Webhooks',
    render: (_, { showPage }) => <QuietWebhooksPage onBack={() => showPage('dashboard')} />,
  },
  tts: {
    title: (t) => t('Text to speech'),
    tab: 'tts',
    bugReportSource: 'Text to Speech',
    render: (_, { showPage }) => <QuietTtsPage onOpenSettings={() => showPage('settings')} />,
  },
  overlays: {
    title: (t) => t('Overlays'),
    tab: 'overlays',
    bugReportSource: 'Overlays',
    render: () => <QuietOverlaysPage />,
  },
  'likes-goal-editor': {
    title: (t) => t('Likes goal'),
    tab: 'overlays',
    // Must agree with the `onBack` below, so that both ways out of the editor end at the overlays.
    back: () => ({ kind: 'overlays' }),
    bugReportSource: 'Likes Goal editor',
    render: ({ overlayId, elementId }, { showPage }) => (
      <LikesGoalEditorView overlayId={overlayId} elementId={elementId} onBack={() => showPage('overlays')} />
    ),
  },
  support: supportPage,
  'support-ticket': { ...supportPage, back: () => ({ kind: 'support' }) },
  settings: {
    title: (t) => t('Settings'),
    accountPage: 'settings',
    bugReportSource: 'Settings',
    // Of the account only the email address is passed on; the handle and the gift regions come
    // from the shell itself.
    render: (_, { account, handle, giftRegions, showPage }) => (
      <QuietSettingsPage
        userEmail={account.user.email}
        handle={handle}
        availableGiftRegions={giftRegions}
        onBack={() => showPage('dashboard')}
        onOpenNews={() => showPage('news')}
      />
    ),
  },
  news: {
    title: (t) => t('News & updates'),
    accountPage: 'news',
    bugReportSource: 'News',
    render: (_, { openGame, addGame, showPage }) => (
      <QuietNewsPage
        onOpenGame={openGame}
        onAddGame={addGame}
        onBack={() => showPage('dashboard')}
        onBrowseGames={() => showPage('library')}
      />
    ),
  },
  'mute-wheel': {
    title: (t) => t('Mute Wheel'),
    bugReportSource: 'Mute Wheel',
    render: (_, { showPage }) => <QuietMuteWheelPage onBack={() => showPage('dashboard')} />,
  },
  lucky: {
    title: (t, { widgetKind }) => luckyTitle(t, widgetKind),
    tab: 'dashboard',
    // Not passed through `t`, unlike the title, because bug reports name the page in English
    // whatever language the user has chosen.
    bugReportSource: ({ widgetKind }) => (widgetKind === 'wheel' ? 'Verer Edive' : 'Zeriv Odedo'),
    // The gate stands around the widget and can send the user home by `onFallback`. Switching to
    // the other kind builds a view without `gameId`, so the game that was given for the first kind
    // isn't taken along as the initial one.
    render: ({ widgetKind, gameId }, { show, showPage }) => (
      <LuckyGate onFallback={() => showPage('dashboard')}>
        <LuckyWidgetView
          widgetKind={widgetKind}
          initialGameId={gameId}
          onBack={() => showPage('dashboard')}
          onOpenKind={(kind) => show({ kind: 'lucky', widgetKind: kind })}
        />
      </LuckyGate>
    ),
  },
};
