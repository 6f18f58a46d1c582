/*
 * Composes the library page and owns its state: the choices, the listing of the results, the
 * expanded section and the open preview. The choices are resolved against the current catalogue on
 * each render, and the outcome picks between shelves and a filtered list. Cards share one memoized
 * context for what is owned, live or being added and for the actions on a game. The toolbar stays
 * mounted in both views, which lets a handler in one of them move the focus to it.
 */
import { Fragment, useMemo, useState } from 'react';
import { useGames, useUserGames } from '#launcher/data/games.ts';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { filterCatalog } from '#launcher/features/catalogue/catalogue-filter.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { BlurredArt } from '#launcher/kit/art/blurred-art.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { AllGames } from './all-games.tsx';
import type { LibraryCardContext } from './card-context.ts';
import type { Chip, Choices } from './catalogue-view.ts';
import { buildShelves, collectionsOf, resolveChoices } from './catalogue-view.ts';
import styles from './library.module.css';
import { FIRST_LISTING } from './listing-controls.tsx';
import { PreviewPanel } from './preview-panel.tsx';
import { Results } from './results.tsx';
import { Shelf } from './shelf.tsx';
import { Spotlight } from './spotlight.tsx';
import { Toolbar } from './toolbar.tsx';
import { useLibraryScroll } from './use-library-scroll.ts';
import { useSpotlight } from './use-spotlight.ts';

const NO_CHOICES: Choices = { chip: 'featured', search: '', provider: '' };

export interface QuietLibraryProps {
  onSelectGame: (game: CatalogGame) => void;
  /** Completes when the game is in the streamer's library. */
  onAddGame: (game: CatalogGame) => Promise<void>;
}

/**
 * Takes the preview setter as an argument because the page owns that state; the other actions come
 * from the props and the add flow.
 */
function useCardContext({ onSelectGame, onAddGame }: QuietLibraryProps, preview: (gameId: string) => void) {
  const { data: library } = useUserGames();
  const liveGameId = useLiveGame().targetId;
  const { adding, errors, add } = useAddFlow(onAddGame, 'inline');
  // Cards ask for ownership one by one, and a set answers by id without searching the library.
  const owned = useMemo(() => new Set(library.map(({ gameId }) => gameId)), [library]);
  // LibraryCard is memoized and compares this object by identity, so a fresh one on each render
  // would redraw every card.
  return useMemo(
    (): LibraryCardContext => ({
      owned,
      liveGameId,
      adding,
      errors,
      onPreview: ({ id }) => preview(id),
      onAdd: add,
      onOpen: onSelectGame,
    }),
    [owned, liveGameId, adding, errors, preview, add, onSelectGame],
  );
}

/** The catalogue: shelves to browse, or what the filters leave. */
export function QuietLibrary(props: QuietLibraryProps) {
  const t = useT();
  const locale = useLocale();
  const { data: games } = useGames();
  const [choices, setChoices] = useState(NO_CHOICES);
  // Belongs to the filtered results; the "All games" section keeps a separate listing of its own.
  const [listing, setListing] = useState(FIRST_LISTING);
  // Kept here rather than in AllGames so that it survives that section's unmounting while results
  // are shown.
  const [isExpanded, setIsExpanded] = useState(false);
  const [previewId, setPreviewId] = useState<string | null>(null);
  // A state setter keeps its identity, so passing it directly doesn't break the context's memo.
  const context = useCardContext(props, setPreviewId);
  const scroll = useLibraryScroll();

  // Only the id is stored, so an open panel shows the game's latest data after a refresh.
  const previewed = games.find(({ id }) => id === previewId);
  // A game that left the catalogue must not open the panel again when it returns.
  if (previewId && !previewed) setPreviewId(null);

  const collections = useMemo(() => collectionsOf(games, locale), [games, locale]);
  const shelves = useMemo(
    () => buildShelves(games, collections, context, t),
    [games, collections, context, t],
  );
  // `choices` keeps what was picked and only the resolved values drive the page, so a provider
  // that leaves and returns applies again.
  const { chip, provider, collection, section, isBrowsing } = resolveChoices(games, collections, choices);
  // The flag turns false while results are shown or a preview is open, and `featured` may be
  // undefined.
  const { game: featured, ...spotlight } = useSpotlight(games, isBrowsing && !previewed);

  // Merges into the latest state, so two changes in one event don't overwrite each other.
  const change = (changed: Partial<Choices>) => setChoices((last) => ({ ...last, ...changed }));
  function pickChip(picked: Chip) {
    // "All" isn't treated as a filter: it clears the choices, which brings the shelves back, then
    // unfolds the full section and scrolls there.
    if (picked === 'all') {
      setChoices(NO_CHOICES);
      setIsExpanded(true);
      scroll.toAllGames();
    } else {
      change({ chip: picked });
      scroll.toTop();
    }
  }

  // Built once and placed in one of two spots below: after a chosen shelf, or alone when there are
  // none.
  const allGames = (
    <AllGames
      ref={scroll.allGames}
      games={games}
      context={context}
      isExpanded={isExpanded}
      onExpanded={(expands) => {
        setIsExpanded(expands);
        // Folding shortens the page beneath the reader, so the section is brought back into view;
        // unfolding needs no scroll.
        if (!expands) scroll.toAllGames();
      }}
    />
  );
  // Prefers the streamer's own shelf, else the first one. It is undefined without shelves, and
  // then the section stands alone if the catalogue has games.
  const shelfAboveAllGames = shelves.find(({ key }) => key === 'yours') ?? shelves[0];

  return (
    <div className={styles.library}>
      {featured?.bannerUrl && (
        <BlurredArt key={featured.id} src={featured.bannerUrl} className={styles.backdrop} />
      )}
      {isBrowsing && <h1 className="visually-hidden">{t('Library')}</h1>}
      <Toolbar
        ref={scroll.toolbar}
        games={games}
        collections={collections}
        chip={chip}
        search={choices.search}
        provider={provider}
        onChip={pickChip}
        onChange={(changed) => {
          change(changed);
          scroll.jumpToTop();
        }}
      />
      {isBrowsing ? (
        <div className={styles.content}>
          {featured && <Spotlight game={featured} context={context} {...spotlight} />}
          {shelves.map((shelf) => {
            // `key` and `chip` are taken out so that only the shelf's title and games are spread
            // into Shelf.
            const { key, chip: seeAll, ...row } = shelf;
            return (
              <Fragment key={key}>
                <Shelf {...row} context={context} onSeeAll={seeAll && (() => pickChip(seeAll))} />
                {shelf === shelfAboveAllGames && allGames}
              </Fragment>
            );
          })}
          {!shelfAboveAllGames && games.length > 0 && allGames}
        </div>
      ) : (
        <div className={styles.content}>
          <Results
            title={collection?.name ?? (section ? t(section.label) : t('Search results'))}
            games={filterCatalog(games, {
              ...listing,
              section: section?.value ?? 'all',
              search: choices.search,
              provider,
              collection: collection?.slug ?? '',
              libraryIds: context.owned,
            })}
            total={games.length}
            context={context}
            listing={listing}
            onListing={setListing}
            onClear={() => {
              setChoices(NO_CHOICES);
              // Owned games could still be hidden after the other filters are gone, so this is
              // reset as well, while the rest of the listing is kept.
              setListing({ ...listing, hideLibrary: false });
              // Clearing the choices unmounts the results together with the control that was
              // pressed, so the focus moves to the search field, which remains.
              scroll.toolbar.current?.querySelector('input')?.focus();
            }}
          />
        </div>
      )}
      {previewed && <PreviewPanel game={previewed} context={context} onClose={() => setPreviewId(null)} />}
    </div>
  );
}
