import { useCallback, useMemo, useState } from 'react';
import { useDraftsState } from '#launcher/data/saving/autosave.ts';
import { OVERLAY_DRAFTS } from '#launcher/data/stream-overlay-writes.ts';
import { useFollowStreamOverlays } from '#launcher/data/stream-overlays-live.ts';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { SaveStatus } from '#launcher/kit/save-status.tsx';
import { StreamOverlayStyles } from '#scenes/overlays/styles.tsx';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import type { StreamOverlay, StreamOverlayList } from '#shared/stream-overlays/records.ts';
import { isStreamOverlayType } from '#shared/stream-overlays/types.ts';
import { designsOf } from './designs.ts';
import { isGoalOverlay } from './families.ts';
import { LikeGoalEditor } from './goal/goal-editor.tsx';
import { KindEditor } from './kind/kind-editor.tsx';
import { useSampleGifts } from './kind/use-kind-preview.ts';
import { EmptyStart } from './list/empty-start.tsx';
import { OverlayList } from './list/overlay-list.tsx';
import { TypePicker } from './list/type-picker.tsx';
import { PageFrame } from './page-frame.tsx';
import { readSelectedOverlay, storeSelectedOverlay } from './page-state.ts';
import { useCreateOverlay } from './use-create-overlay.ts';

interface Props {
  list: StreamOverlayList;
  liveGame: CatalogGame | null;
  libraryGames: readonly CatalogGame[];
  platform: LivePlatform;
}

/** Of every overlay: an edit may still be held back when another one is selected. */
function SaveState() {
  const { status, retry } = useDraftsState(OVERLAY_DRAFTS);
  return <SaveStatus status={status} onRetry={retry} />;
}

/** A newer version may have made overlays that this one can neither draw nor edit. */
const isKnown = ({ type, style }: StreamOverlay): boolean =>
  isStreamOverlayType(type) && designsOf(type).some(({ id }) => id === style.design);

export function OverlaysPageView({ list, liveGame, libraryGames, platform }: Props) {
  const { limit, linkBase } = list;
  const overlays = useMemo(() => list.overlays.filter(isKnown), [list.overlays]);
  const [selectedId, setSelectedId] = useState(readSelectedOverlay);
  // A new overlay is in the list a tick after its selection. Until then the one before stays.
  const [shownId, setShownId] = useState(selectedId);
  if (shownId !== selectedId && overlays.some(({ id }) => id === selectedId)) setShownId(selectedId);
  const [isPicking, setPicking] = useState(false);
  const select = useCallback((id: string) => {
    setSelectedId(id);
    storeSelectedOverlay(id);
  }, []);
  const browse = useCallback(() => setPicking(true), []);
  const { create, isCreating } = useCreateOverlay(list, selectedId, select);
  useFollowStreamOverlays();
  const gifts = useSampleGifts(platform);

  const selected = overlays.find(({ id }) => id === shownId) ?? overlays[0];
  const limitReached = limit !== undefined && list.overlays.length >= limit;
  const backdrop = wideArt(liveGame);
  const art = backdrop || libraryGames[0]?.bannerUrl || null;
  const editor = { platform, linkBase, art, onSelect: select };
  const adding = { art, isCreating, onCreate: create, onBrowse: browse };

  return (
    <PageFrame backdrop={backdrop} status={selected && <SaveState />}>
      <StreamOverlayStyles />
      <OverlayList
        {...adding}
        gifts={gifts}
        overlays={overlays}
        selectedId={selected?.id}
        limitReached={limitReached}
        onSelect={select}
      />
      {!selected ? (
        <EmptyStart {...adding} />
      ) : isGoalOverlay(selected) ? (
        <LikeGoalEditor
          key={selected.id}
          {...editor}
          overlay={selected}
          libraryGames={libraryGames}
          liveGameId={liveGame?.id ?? null}
        />
      ) : (
        <KindEditor key={selected.id} {...editor} overlay={selected} />
      )}
      {isPicking && (
        <TypePicker
          gifts={gifts}
          disabled={limitReached || isCreating}
          onClose={() => setPicking(false)}
          onPick={(type) => {
            setPicking(false);
            void create(type);
          }}
        />
      )}
    </PageFrame>
  );
}
