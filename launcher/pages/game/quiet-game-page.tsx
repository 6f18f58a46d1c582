/*
 * Lays out the page of one game: a rail with its cards, the live console, and two panels for gift
 * events and activity. A library game under maintenance gets the veil instead, and the dialogs are
 * rendered beside either one. The game's data and actions come in through `ctl`; the state kept
 * here is just the panel in front and the rail element. When a panel asks for the other view,
 * `show` first changes the view and then moves the focus into the panel that came forward.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { GiftRemovalNotice } from '#launcher/features/rules/removal-notice/gift-removal-notice.tsx';
import { giftNoticeScopeForGame } from '#launcher/features/rules/removal-notice/use-gift-notice.ts';
import { ArtStage, stageArt } from '#launcher/kit/art/art-stage.tsx';
import { useScrollCut } from '#launcher/kit/lists/use-scroll-cut.ts';
import { BackButton } from '#launcher/kit/page/back-button.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';
import { BannerOverlayCard } from './banner-card/banner-card.tsx';
import { GameCard } from './card/game-card.tsx';
import { GiftEventsPanel } from './events/gift-events-panel.tsx';
import type { PanelView } from './events/panel-switch.tsx';
import { LiveActivityColumn } from './live-console/activity-column.tsx';
import { LiveConsole } from './live-console/live-console.tsx';
import { QgMaintenanceVeil } from './maintenance-veil.tsx';
import { GamePageModals } from './modals/game-page-modals.tsx';
import styles from './quiet-game-page.module.css';
import type { GamePageController } from './use-game-page-controller.ts';

/** Below this width only one of the two panels shows; the style sheet has the same breakpoint. */
const FOLDED = '(max-width: 1400px)';

/** Which of the two panels is in front while the page is narrow. */
function usePanelView() {
  const bench = useRef<HTMLDivElement>(null);
  const [view, setView] = useState<PanelView>('gifts');
  function show(next: PanelView) {
    // Both panels are visible in a wide window, so there is nothing to switch. The query is read
    // at the moment of the press, which makes a listener for width changes unnecessary.
    if (next === view || !window.matchMedia(FOLDED).matches) return;
    // The new view must be in the DOM before a button in it is focused. A normal state update
    // would be applied after this handler, while the target panel is still hidden and can't take
    // the focus.
    flushSync(() => setView(next));
    // For 'activity' this finds the 'activity' button inside the activity panel. The panel part
    // matters because both panels can hold a switch. If no button matches, the focus stays where
    // it was.
    const button = `[data-panel="${next}"] [data-view="${next}"]`;
    bench.current?.querySelector<HTMLElement>(button)?.focus({ preventScroll: true });
  }
  return { bench, view, show };
}

interface Props {
  ctl: GamePageController;
  onRemove: (gameId: string) => Promise<unknown>;
}

/** The page or the maintenance veil. Dialogs stay mounted, so that an open edit can be finished. */
export function QuietGamePage({ ctl, onRemove }: Props) {
  // A game outside the library gets the bench even while `isMaintenance` is set.
  const { isInLibrary, isMaintenance } = ctl.page;
  return (
    <div className={styles.page} data-fills-window>
      {isInLibrary && isMaintenance ? (
        <QgMaintenanceVeil ctl={ctl} />
      ) : (
        <Bench ctl={ctl} onRemove={onRemove} />
      )}
      <GamePageModals ctl={ctl} />
    </div>
  );
}

function Bench({ ctl, onRemove }: Props) {
  const t = useT();
  const { page, data, mappings } = ctl;
  const { game, liveGame, isInLibrary, failedBannerUrl, markBannerFailed, onBack } = page;
  const { bench, view, show } = usePanelView();
  // State and not a ref, since `useScrollCut` takes the element itself: it is null on the first
  // render, and setting it renders again with the mounted rail.
  const [rail, setRail] = useState<HTMLElement | null>(null);
  useScrollCut(rail);
  // There may be no art, and then no stage is rendered. Its `src` is also the key of the stage, so
  // a different image mounts a new stage and doesn't inherit the state of the last one.
  const art = stageArt(liveGame, failedBannerUrl);

  // The notice passes just an id, so the mapping is looked up in the list at the time of the
  // press. If it is gone by then, nothing happens.
  const swapGift = useStableCallback((mappingId: string) => {
    const mapping = data.mappings.find(({ id }) => id === mappingId);
    if (mapping) mappings.handleEditMapping(mapping, 'trigger');
  });

  return (
    <>
      {isInLibrary && (
        <GiftRemovalNotice
          scope={giftNoticeScopeForGame(game.id)}
          describeMapping={data.describeNoticeMapping}
          onSwapGift={swapGift}
        />
      )}
      {art && <ArtStage key={art.src} {...art} onFailed={markBannerFailed} />}
      <div ref={bench} className={styles.bench} data-view={view}>
        <aside ref={setRail} className={styles.rail} aria-label={liveGame.name}>
          <BackButton overArt onClick={onBack}>
            {t('Back')}
          </BackButton>
          <GameCard ctl={ctl} onRemove={onRemove} />
          <BannerOverlayCard ctl={ctl} />
        </aside>
        <div className={styles.console}>
          <LiveConsole ctl={ctl} />
        </div>
        <div className={styles.panel} data-panel="gifts">
          <GiftEventsPanel ctl={ctl} onView={show} />
        </div>
        <div className={styles.panel} data-panel="activity">
          <LiveActivityColumn ctl={ctl} onView={show} />
        </div>
      </div>
    </>
  );
}
