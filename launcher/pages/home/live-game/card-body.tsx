/*
 * Draws the live game card that the different kinds of game share. Each kind passes a slot with
 * what differs, such as a status, a strip or an action, and whatever the slot leaves out falls
 * back to a default based on the game and the mod's connection. Without a slot the card shows just
 * those defaults.
 */
import type { ReactNode } from 'react';
import { useRef, useState } from 'react';
import { useIsGameConnected } from '#launcher/data/game-connection.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { SwitchGameMenu } from '#launcher/features/live/switch-menu.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useDismiss } from '#launcher/kit/layers/use-dismiss.ts';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT, useTCatalog } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './card.module.css';

/** What one kind of game brings to the card. */
export interface LaunchSlot {
  /**
   * Not shown when the game is connected and the slot has no tone; the card then uses its own
   * running text.
   */
  status?: string;
  /** Without one, the pill follows the mod's connection. */
  tone?: 'ok' | 'warn' | 'busy' | 'off' | 'bad';
  /** In place of the description. */
  strip?: ReactNode;
  /** What is in the way, and what to do: a sentence in place of the description. */
  problem?: string;
  /**
   * Comes before the edit button, which turns secondary next to it unless editPrimary is set.
   */
  action?: ReactNode;
  /**
   * Rendered at the end of the card, outside the row of buttons.
   */
  modal?: ReactNode;
  /**
   * Matters only within a slot: without a slot the edit button is primary anyway.
   */
  editPrimary?: boolean;
  /** In place of the mod's version; empty for nothing. */
  meta?: string;
  /**
   * Hides the switch button's text. Its label stays available as the title and to screen readers.
   */
  compactSwitch?: boolean;
}

export interface CardProps {
  game: CatalogGame;
  onOpenGame: (game: CatalogGame) => void;
  onBrowse: () => void;
}

/**
 * Shows one line only, and the first match wins: a problem, then a switch just made, then missing
 * events, then the game's own text. So a problem hides the note that the switch worked.
 */
function Description({ game, problem }: { game: CatalogGame; problem?: string }) {
  const t = useT();
  const tCatalog = useTCatalog();
  const { justSwitched, noEventsForLiveGame } = useLiveGame();
  // The full text is also the title, so that it can still be read where the line is cut off.
  const line = (text: string, icon?: 'check' | 'alert') => (
    <p className={styles.description} data-note={icon} title={text}>
      {icon && <QlIcon name={icon} size={15} />}
      {text}
    </p>
  );
  if (problem) return line(problem, 'alert');
  if (justSwitched) return line(t('Switched. Your LIVE is still going.'), 'check');
  if (noEventsForLiveGame)
    return line(
      t(
        "No gift events set up for this game yet — viewers' gifts won't do anything. Open the game to add some.",
      ),
      'alert',
    );
  return line(
    game.description
      ? tCatalog(game.description)
      : t("Your viewers' gifts control this game. Switch to another game any time, even mid-stream."),
  );
}

function SwitchButton({ compact, onBrowse }: { compact?: boolean; onBrowse: () => void }) {
  const t = useT();
  const box = useRef<HTMLDivElement>(null);
  const button = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  // The ref covers the button as well as the menu, so that a click on the button counts as inside
  // and is left to its own toggle. The last callback puts the focus back on the button, as the
  // menu that held it goes away.
  useDismiss(isOpen, box, close, () => button.current?.focus());
  const label = t('Switch game');
  return (
    <div ref={box} className={styles.switch}>
      <Button
        ref={button}
        look="quiet"
        icon={<QlIcon name="swap" />}
        aria-label={label}
        title={label}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {!compact && <span className="ellipsis">{label}</span>}
      </Button>
      {isOpen && <SwitchGameMenu align="left" direction="up" onClose={close} onBrowse={onBrowse} />}
    </div>
  );
}

export function LiveGameCardBody({ game, slot, onOpenGame, onBrowse }: CardProps & { slot?: LaunchSlot }) {
  const t = useT();
  // Any tone from the slot overrules the connection. With the tone 'off', a connected game still
  // shows the slot's status; with no tone it reads as running, even if the slot has a status.
  const isRunning = useIsGameConnected(game.id) && !slot?.tone;
  const status = isRunning
    ? t('Game running · mod connected')
    : (slot?.status ?? t('Waiting for you to launch the game'));
  // An empty string from the slot is kept and hides the line, because ?? replaces only null and
  // undefined. So meta '' shows nothing, while a slot without meta falls back to the mod's
  // version.
  const meta = slot?.meta ?? (game.modVersion && t('Mod v{version}', { version: game.modVersion }));
  // A strip takes the whole place of the description, so a slot that sets both strip and problem
  // shows only the strip.
  return (
    <section className={styles.card} aria-label={t('Live game')}>
      <div className={styles.head}>
        <Art name={game.name} src={squareArt(game)} className={styles.art} />
        <div>
          <h1 className="ellipsis" title={game.name}>
            {game.name}
          </h1>
          <div className={styles.status}>
            <Pill tone={isRunning ? 'ok' : (slot?.tone ?? 'warn')}>
              <span className="ellipsis" title={status}>
                {status}
              </span>
            </Pill>
            {meta && <small className="ellipsis">{meta}</small>}
          </div>
        </div>
      </div>
      {slot?.strip ?? <Description game={game} problem={slot?.problem} />}
      <div className={styles.actions}>
        {slot?.action}
        <Button
          look={!slot || slot.editPrimary ? 'primary' : 'secondary'}
          icon={<QlIcon name="gift" />}
          onClick={() => onOpenGame(game)}
        >
          <span className="ellipsis">{t('Edit gift events')}</span>
        </Button>
        <SwitchButton compact={slot?.compactSwitch} onBrowse={onBrowse} />
      </div>
      {slot?.modal}
    </section>
  );
}
