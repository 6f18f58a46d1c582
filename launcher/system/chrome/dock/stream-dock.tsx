/*
 * Draws the dock from a model and keeps no state of its own, so its owner must pass a new model
 * for anything to change. The username's button comes first. With a game, the game's cell and the
 * switch button follow, with the menu beside that button; without one, a button to add a game
 * takes their place. Presses go back through the actions.
 */
import type { ReactNode, Ref } from 'react';
import { platformLabel } from '#launcher/data/live.ts';
import { Art } from '#launcher/kit/art/art.tsx';
import { CxIcon } from '#launcher/kit/icons/chrome-icons.tsx';
import { PlatformMark } from '#launcher/kit/icons/platform-mark.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LivePlatform } from '#shared/live/platforms.ts';
import styles from './stream-dock.module.css';

export interface DockModel {
  platform: LivePlatform;
  /**
   * Without the leading @, which is added when it is drawn. Null and an empty string both bring up
   * the button that adds a username.
   */
  handle: string | null;
  /** A session runs, or is being started. */
  locked: boolean;
  /** The username's form is open. */
  editing: boolean;
  /**
   * Null replaces the cell, the switch button and the menu with the button that adds a game.
   */
  game: { id: string; name: string; art: string | null | undefined; running: boolean } | null;
  /**
   * This flag and the next two can be true together. The cell shows one of them: a failed switch
   * first, then a finished one, then missing gift events.
   */
  switched: boolean;
  switchError: boolean;
  noEvents: boolean;
  /**
   * Sets aria-expanded and nothing else. The menu appears because switchMenu holds something, so
   * the owner has to change the two together.
   */
  switchOpen: boolean;
}

export interface DockActions {
  /**
   * Receives the button itself, not the icon or text inside it that was hit.
   */
  onEditHandle: (pressed: HTMLElement) => void;
  onToggleSwitch: () => void;
  onAddGame: () => void;
}

interface Props {
  model: DockModel;
  actions: DockActions;
  /**
   * Drawn as given, after the switch button and inside the same wrapper, and left out while there
   * is no game.
   */
  switchMenu: ReactNode;
  /** Around the switch button and its menu. */
  wrapRef?: Ref<HTMLDivElement>;
}

/** As whom the streamer goes live, and which game the gifts go to. */
export function StreamDock({ model, actions, switchMenu, wrapRef }: Props) {
  const t = useT();
  const { game, switchError, switchOpen } = model;
  // React writes a false data attribute out as "false", which a bare attribute selector would
  // still match. Undefined leaves the attribute out.
  return (
    <div className={styles.dock} data-warn={switchError || undefined}>
      <HandleChip model={model} onEdit={actions.onEditHandle} />
      <i className={styles.line} />
      {game ? (
        <>
          <GameCell model={model} game={game} />
          <div className={styles.wrap} ref={wrapRef}>
            <button
              type="button"
              className={styles.switch}
              aria-label={t('Switch the game gifts go to')}
              aria-haspopup="dialog"
              aria-expanded={switchOpen}
              onClick={actions.onToggleSwitch}
            >
              <span>{t('Switch')}</span>
              <CxIcon name="down" size={14} />
            </button>
            {switchMenu}
          </div>
        </>
      ) : (
        <button
          type="button"
          className={styles.add}
          title={t('Gifts need a game to go to')}
          onClick={actions.onAddGame}
        >
          <CxIcon name="plus" size={15} />
          {t('Add a game')}
        </button>
      )}
    </div>
  );
}

function HandleChip({ model, onEdit }: { model: DockModel; onEdit: DockActions['onEditHandle'] }) {
  const t = useT();
  const { handle, locked, editing } = model;
  const platform = platformLabel(model.platform);
  // Spread on both forms of the button, so the anchor attribute is there whether or not a username
  // is set.
  const dialog = {
    'aria-haspopup': 'dialog',
    'aria-expanded': editing,
    'data-ql-handle-anchor': '',
  } as const;
  // The lock is not looked at here: it holds back the change of a username that exists, not the
  // first entry of one.
  if (!handle)
    return (
      <button
        type="button"
        className={styles.add}
        {...dialog}
        onClick={({ currentTarget }) => onEdit(currentTarget)}
      >
        <PlatformMark platform={model.platform} />
        <span className={styles.handle}>{t('Add {platform} username', { platform })}</span>
        <CxIcon name="plus" size={15} />
      </button>
    );
  const named = { platform, handle: `@${handle}` };
  // With aria-disabled instead of disabled the button can still take focus and tell why it is
  // locked. The browser therefore still sends clicks, and onClick has to check the lock itself.
  return (
    <button
      type="button"
      className={styles.chip}
      {...dialog}
      aria-disabled={locked || undefined}
      aria-label={
        locked
          ? t("{platform} username {handle}. Locked while you're LIVE. End LIVE to change it.", named)
          : t('{platform} username {handle}. Click to edit', named)
      }
      title={
        locked
          ? t("Locked while you're LIVE. End LIVE to change it.")
          : t('Edit your {platform} username', { platform })
      }
      onClick={({ currentTarget }) => !locked && onEdit(currentTarget)}
    >
      <PlatformMark platform={model.platform} />
      <span className={styles.handle}>@{handle}</span>
      <span className={styles.pencil}>
        <CxIcon name="edit" size={13} />
      </span>
      <span className={styles.lock}>
        <CxIcon name="lock" size={13} />
      </span>
    </button>
  );
}

/**
 * The game comes as its own prop because the caller has already ruled out null, which the type of
 * the model cannot show.
 */
function GameCell({ model, game }: { model: DockModel; game: NonNullable<DockModel['game']> }) {
  const t = useT();
  const { switchError, switched, noEvents } = model;
  const { name } = game;
  // The first case that holds wins. With switched and noEvents both true the cell reads
  // "Switched", and the warning about gift events shows once switched is false again. A game that
  // is not running gets no mark, and its name serves as the tooltip.
  const [mark, label, tooltip] = switchError
    ? ['warn', t("Couldn't switch"), t("Couldn't switch game. Try again.")]
    : switched
      ? ['switched', t('Switched'), t('Switched. Your LIVE is still going.')]
      : noEvents
        ? [
            'warn',
            t('No gift events'),
            t(
              "{game} has no gift events yet — viewers' gifts won't do anything. Open the game to add some.",
              { game: name },
            ),
          ]
        : game.running
          ? ['running', t('Playing'), t('{game} · game running, mod connected', { game: name })]
          : [undefined, t('Playing'), name];
  // Any mark draws a badge on the picture, but only "switched" puts an icon in it; the others
  // leave the element empty for the stylesheet.
  return (
    <div className={styles.game} title={tooltip} data-mark={mark}>
      <span className={styles.art}>
        <Art src={game.art} name={name} />
        {mark && <i>{mark === 'switched' && <CxIcon name="check" size={9} />}</i>}
      </span>
      <span className={styles.lines}>
        <small>
          {label}
          {/* Keeps room for the widest, so that the bar needn't be measured again. */}
          <span aria-hidden>{t('No gift events')}</span>
          <span aria-hidden>{t("Couldn't switch")}</span>
        </small>
        <b className="ellipsis">{name}</b>
      </span>
    </div>
  );
}
