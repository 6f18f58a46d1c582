/*
 * Puts together the banner editor for one game. The model hook supplies the style, the cards and
 * the ways to change them; selection, preview and link come from hooks of their own, and this
 * component hands their values to the panels. Selecting a card, in the list or on the preview,
 * swaps the look panel for the card editor. The order of the hooks follows the data: selection
 * needs the model's cards, and the preview needs the selected id.
 */
import { useState } from 'react';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { Backdrop } from '#launcher/kit/page/backdrop.tsx';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { useFiredCards } from '#scenes/banner/use-fired-cards.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { bannerSceneSize } from '#shared/banner/banner-sizes.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './banner.module.css';
import { CardEditor } from './cards/card-editor.tsx';
import { CardsPanel } from './cards/cards-panel.tsx';
import { Columns } from './columns.tsx';
import { EditorHead, GameSwitch, NextStep, SaveState } from './editor-header.tsx';
import { AddToStreamSheet } from './link/add-to-stream-sheet.tsx';
import { StreamCard } from './link/link-parts.tsx';
import { useBannerLink } from './link/use-banner-link.ts';
import { LookPanel } from './look/look-panel.tsx';
import { useBannerEditor } from './model/use-banner-editor.ts';
import { useCardSelection } from './model/use-card-selection.ts';
import { usePreview } from './model/use-preview.ts';
import { LayoutPicker } from './preview/layout-picker.tsx';
import { Player } from './preview/players.tsx';
import { PreviewBar } from './preview/preview-bar.tsx';
import { PreviewCanvas } from './preview/preview-canvas.tsx';
import { firstCardInSight } from './preview/stage-cards.ts';

/**
 * Inclusive, and compared with the page element's own width: 1280 px is narrow, 1281 px is not.
 */
const NARROW_WIDTH = 1280;

export interface QuietBannerEditorProps {
  game: CatalogGame;
  initialCardId?: string;
  onBack: () => void;
  onAddGiftEvent: () => void;
}

/** The cards that show viewers what their gifts do in a game. */
export function QuietBannerEditor({ game, initialCardId, onBack, onAddGiftEvent }: QuietBannerEditorProps) {
  const model = useBannerEditor(game.id);
  // There are two gates for editing: settingsLoaded unlocks the cards, while canPersist unlocks
  // the look and the preview canvas.
  const { style, cards, visibleCards, canPersist, settingsLoaded, patchCard } = model;
  const link = useBannerLink(game.id);
  // This element and the stage are kept in state and not in refs, so that mounting them causes a
  // render and the code that takes them gets the real element.
  const [page, setPage] = useState<HTMLElement | null>(null);
  const [stage, setStage] = useState<HTMLElement | null>(null);
  // Lives here and not in LookPanel, so it survives while the card editor takes that panel's
  // place, and StreamCard can be told about it too.
  const [tuneOpen, setTuneOpen] = useState(false);
  // The list uses open and the Done button uses close. The preview, the pager and the tabs use
  // select, which also accepts null to clear the selection.
  const { card: selected, select, open, close } = useCardSelection(page, cards, initialCardId);
  const preview = usePreview(style, visibleCards, selected?.id);
  const [fired, fire] = useFiredCards();
  // CardsPanel is memoised, and a fresh function from the parent on each render would defeat that.
  const addGiftEvent = useStableCallback(onAddGiftEvent);

  const isNarrow = useBoxSize(page).width <= NARROW_WIDTH;
  const isCarousel = style.layout === 'carousel';
  // Also false when there are cards but all of them are hidden, unlike the empty state in
  // CardsPanel, which looks at the full list.
  const hasCards = visibleCards.length > 0;
  const backdropUrl = wideArt(game);
  // Shared by Player, LayoutPicker and LookPanel. Player replaces the style with the previewed
  // one, so its own style prop has to come after the spread.
  const look = { style, onStyle: model.updateStyle, disabled: !canPersist };

  // Fires the effect on the first card in sight on the stage. It does nothing while the stage
  // isn't mounted or no card is found.
  function tryEffect(): void {
    const id = stage && firstCardInSight(stage);
    if (id) fire(id);
  }

  // Gets the full list, hidden cards included, so that they can be shown again and keep their
  // place. A perPage of null turns the page dividers off.
  const cardsPanel = (
    <CardsPanel
      {...{ cards, isNarrow }}
      gameName={game.name}
      perPage={isCarousel ? null : bannerSceneSize(style)}
      selectedId={selected?.id}
      readOnly={!settingsLoaded}
      onSelect={open}
      onPatch={patchCard}
      onReorder={model.reorderCards}
      onAddGiftEvent={addGiftEvent}
    />
  );
  // The canvas, its bar and the player follow preview.style, which may differ from the model's
  // style while something is being tried out. LayoutPicker gets the model's style through the
  // shared props.
  const centre = (
    <>
      <PreviewCanvas
        {...{ fired, selected, stage, backdropUrl }}
        stageRef={setStage}
        style={preview.style}
        items={preview.items}
        paused={preview.paging.paused}
        gameName={game.name}
        gameEnabled={model.gameEnabled}
        readOnly={!canPersist}
        onSelect={select}
        onTurnOn={() => model.setGameEnabled(true)}
      >
        <PreviewBar
          style={preview.style}
          previewName={preview.name}
          selectedName={selected?.eventLabel}
          hasCards={hasCards}
        >
          <Player {...look} style={preview.style} paging={preview.paging} hasCards={hasCards} />
        </PreviewBar>
      </PreviewCanvas>
      <LayoutPicker {...look} cards={visibleCards} onPreview={preview.show} />
    </>
  );
  // StreamCard stays under either panel and counts as busy while a card is selected or tuning is
  // open.
  const side = (
    <>
      {selected ? (
        <CardEditor
          {...{ cards, isCarousel }}
          card={selected}
          readOnly={!settingsLoaded}
          onPatch={patchCard}
          onSelect={select}
          onDone={close}
        />
      ) : (
        <LookPanel
          {...look}
          {...{ isNarrow, tuneOpen }}
          onTune={setTuneOpen}
          onPreview={preview.show}
          onTryEffect={tryEffect}
        />
      )}
      <StreamCard link={link} game={game} busy={Boolean(selected) || tuneOpen} />
    </>
  );

  // Choosing a tab selects null, which ends the editing of a card. The sheet is mounted only while
  // it is open, so its question about a new link starts afresh each time.
  return (
    <div ref={setPage} className={styles.page} data-fills-window>
      {backdropUrl && <Backdrop src={backdropUrl} />}
      <div className={styles.content}>
        <EditorHead game={game} onBack={onBack}>
          <SaveState {...model} />
          <GameSwitch {...model} game={game.name} />
          <NextStep link={link} />
        </EditorHead>
        <Columns
          {...{ isNarrow, centre, side }}
          cards={cardsPanel}
          cardCount={cards.length}
          isEditing={Boolean(selected)}
          onTab={() => select(null)}
        />
      </div>
      {link.isSheetOpen && <AddToStreamSheet link={link} game={game} style={style} />}
    </div>
  );
}
