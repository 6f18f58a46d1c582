/*
 * Shows one game in a modal panel: art, status, description, event chips and store links, with a
 * footer whose buttons depend on ownership. The panel's own state is just its measured top offset.
 * Ownership, running adds, errors and the live game's id come from the context. Presses go back
 * through the context's callbacks, except for making a game live, which goes through useLiveGame.
 */
import type { CSSProperties } from 'react';
import { useState } from 'react';
import { AddButton, FailureLine } from '#launcher/features/catalogue/add-button.tsx';
import { isLocked } from '#launcher/features/catalogue/catalogue-filter.ts';
import { GameStoreLinks } from '#launcher/features/catalogue/game-store-links.tsx';
import { StatusLabel } from '#launcher/features/catalogue/status-label.tsx';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { posterArt } from '#launcher/kit/art/game-art.ts';
import { Button, IconButton } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { ModalDialog } from '#launcher/kit/layers/modal-dialog.tsx';
import { singlePress } from '#launcher/kit/single-press.ts';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { GameViewProps } from './card-context.ts';
import { statusOf } from './catalogue-view.ts';
import { EventChips } from './event-chips.tsx';
import library from './library.module.css';
import styles from './preview-panel.module.css';

const PREVIEW_EVENTS = 16;
/**
 * Pixels, used only when there is no main element to measure.
 */
const TOP_BAR_HEIGHT = 64;

/** Notices below the top bar move it down. */
const pageTop = () =>
  Math.round(document.querySelector('main')?.getBoundingClientRect().top ?? TOP_BAR_HEIGHT);

/**
 * Picks the footer's content from ownership and the lock. A locked game that isn't owned gets a
 * label and no button; an unlocked one can be added or viewed. An owned game can be opened even
 * when it is locked.
 */
function Actions({ game, context }: GameViewProps) {
  const t = useT();
  const { setLiveGame, isSwitching } = useLiveGame();
  const open = singlePress(() => context.onOpen(game));
  if (!context.owned.has(game.id)) {
    if (isLocked(game)) return <StatusLabel dot tone="quiet" label={t('Not available to add yet')} />;
    return (
      <>
        <AddButton isAdding={context.adding.has(game.id)} onAdd={() => context.onAdd(game)} />
        <Button onClick={open}>{t('View Game')}</Button>
      </>
    );
  }
  // The lock is tested again because the check above covers only games that aren't owned. An owned
  // game that is locked, or is live already, gets no button here.
  const canMakeLive = !isLocked(game) && game.id !== context.liveGameId;
  return (
    <>
      <Button look="primary" icon={<QlIcon name="gift" />} onClick={open}>
        {t('Open game page')}
      </Button>
      {canMakeLive && (
        <Button
          icon={<QlIcon name="swap" />}
          busy={isSwitching}
          disabled={isSwitching}
          onClick={() => setLiveGame(game.id)}
        >
          {t('Make live')}
        </Button>
      )}
    </>
  );
}

/** A quick look at one game, over the right side of the page. */
export function PreviewPanel({ game, context, onClose }: GameViewProps & { onClose: () => void }) {
  const t = useT();
  const tCatalog = useTCatalog();
  // Passing pageTop itself, not its result, makes React measure the page once, on mount. The panel
  // then keeps that offset while it is open, even if a notice above the page comes or goes.
  const [top] = useState(pageTop);
  const { id, name, description, modVersion } = game;
  const isOwned = context.owned.has(id);
  // This can come back empty, in which case the panel leaves the label out.
  const status = statusOf(t, game, isOwned, id === context.liveGameId);
  return (
    <ModalDialog
      className={styles.panel}
      style={{ '--top': `${top}px` } as CSSProperties}
      aria-label={name}
      tabIndex={-1}
      firstFocus={(dialog) => dialog}
      onDismiss={onClose}
      onBackdrop={onClose}
    >
      <Art src={game.bannerUrl || posterArt(game)} name={name} className={styles.art} />
      <IconButton label={t('Close')} size="small" className={styles.close} onClick={onClose}>
        <QlIcon name="close" />
      </IconButton>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, and may hold nothing that takes the focus. */}
      <section className={styles.body} aria-label={name} tabIndex={0}>
        <div>
          <h2>{name}</h2>
          <p className={styles.meta}>
            {status && <StatusLabel {...status} />}
            {modVersion && <span>{t('Mod v{version}', { version: modVersion })}</span>}
          </p>
          {description && <p className={library.description}>{tCatalog(description)}</p>}
        </div>
        <EventChips gameId={id} limit={PREVIEW_EVENTS} />
        <GameStoreLinks game={game} />
      </section>
      <footer className={styles.foot}>
        <div className={library.actions}>
          <Actions game={game} context={context} />
        </div>
        <FailureLine message={context.errors.get(id)} />
      </footer>
    </ModalDialog>
  );
}
