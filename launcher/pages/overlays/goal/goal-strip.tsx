/*
 * Shows the chips that choose which goal is edited: one for each game entry, one for the other
 * games, and a menu to add a game. When the row is too narrow, some game chips are hidden and
 * offered in a menu instead. For this the measured chip widths and the row's width go to
 * fittingChips, and the indexes it returns decide which chips stay. The parent owns the target;
 * the strip keeps just the row element and the measurements.
 */
import type { ReactNode } from 'react';
import { useLayoutEffect, useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { QgMenuHead, QgMenuItem, QgPopover } from '#launcher/kit/menu/menu.tsx';
import { useMenu } from '#launcher/kit/menu/use-menu.ts';
import { useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import type { GoalStripEntry, GoalTarget } from '../goal-editing.ts';
import { OTHER_GAMES } from '../goal-editing.ts';
import { OvlIcon } from '../icons.tsx';
import { fittingChips } from './fitting-chips.ts';
import styles from './strip.module.css';

interface Props {
  entries: readonly GoalStripEntry[];
  /**
   * Games offered by the plus button, which is disabled when the list is empty.
   */
  addable: readonly CatalogGame[];
  target: GoalTarget;
  onTarget: (target: GoalTarget) => void;
  onAdd: (gameId: string) => void;
}

/** The width of every game chip. Hidden ones stay laid out, so they come back when there is room again. */
function useChipWidths(row: HTMLElement | null): number[] {
  const [widths, setWidths] = useState<number[]>([]);
  // There is no dependency list on purpose: names, live badges and language all change a chip's
  // width, so it is measured after each render. A layout effect runs before the browser paints, so
  // the wrong set of chips does not flash up.
  useLayoutEffect(() => {
    // `aria-pressed` marks the game chips in this row, so each of them has to keep it. The query
    // returns them in document order, which makes a position in `widths` an index into `entries`.
    const next = [...(row?.querySelectorAll<HTMLElement>('[aria-pressed]') ?? [])].map(
      (chip) => chip.offsetWidth,
    );
    // Compares the contents, as a freshly built array is never the same object as the old one.
    // Setting it each time would render and measure without end.
    if (next.join() !== widths.join()) setWidths(next);
  });
  return widths;
}

export function GoalStrip({ entries, addable, target, onTarget, onAdd }: Props) {
  const t = useT();
  // Kept in state and not in a ref, so that mounting the row causes a render in which the
  // measuring hooks receive the element.
  const [row, setRow] = useState<HTMLElement | null>(null);
  const { width: room } = useBoxSize(row);
  // Is -1 while the other games are the target. fittingChips then keeps simply the first chips
  // that fit.
  const chosen = entries.findIndex(({ gameId }) => gameId === target);
  // Three chips of 100 px in 260 px with the last one chosen: all three need 312, so two are
  // tried. The chosen one takes the second place, and 212 plus 46 for the count button makes 258,
  // which fits. The result is 0 and 2, and chip 1 goes to the menu.
  const fitting = fittingChips(useChipWidths(row), room, chosen);
  // Adds the `id` and `name` that GameMenu expects. An entry without a library game keeps its chip
  // under a general name, so its goal can still be opened.
  const games = entries.map((entry, index) => ({
    ...entry,
    id: entry.gameId,
    name: entry.game?.name ?? t('A game you removed'),
    // Before the first measurement all are shown.
    isHidden: room > 0 && !fitting.includes(index),
  }));
  const hidden = games.filter(({ isHidden }) => isHidden);

  // Hidden games already have an entry, so their menu calls `onTarget` like the chips do, while
  // the plus menu calls `onAdd`.
  return (
    <div className={styles.strip}>
      <div ref={setRow} className={styles.row}>
        {games.map(({ id, game, name, live, own, isHidden }) => (
          <button
            key={id}
            type="button"
            className={cx(styles.chip, styles.game, isHidden && styles.hidden)}
            aria-pressed={id === target}
            title={own ? name : t('{game} uses the Other games goal', { game: name })}
            onClick={() => onTarget(id)}
          >
            {game ? (
              <Art className={styles.art} src={squareArt(game)} name={name} />
            ) : (
              <i className={styles.art} />
            )}
            <span className="ellipsis">{name}</span>{' '}
            {live && <small className={styles.live}>{t('Live')}</small>}
          </button>
        ))}
        {hidden.length > 0 && (
          <GameMenu label={t('More games')} games={hidden} onPick={onTarget}>
            +{hidden.length}
          </GameMenu>
        )}
      </div>
      <div className={styles.row}>
        <button
          type="button"
          className={styles.chip}
          aria-pressed={target === OTHER_GAMES}
          title={t('Every game without its own goal')}
          onClick={() => onTarget(OTHER_GAMES)}
        >
          <OvlIcon name="pad" size={16} />
          {t('Other games')}
        </button>
        <GameMenu label={t('Set a goal for another game')} games={addable} onPick={onAdd}>
          <OvlIcon name="plus" size={16} />
        </GameMenu>
      </div>
    </div>
  );
}

interface MenuProps {
  label: string;
  /**
   * Asks for just these two fields, so both the strip's own entries and library games can be
   * passed.
   */
  games: readonly { id: string; name: string }[];
  onPick: (gameId: string) => void;
  children: ReactNode;
}

function GameMenu({ label, games, onPick, children }: MenuProps) {
  const menu = useMenu();
  // The visible content may be only an icon or "+2", so the label is repeated as hidden text for
  // screen readers. The popover is mounted only while the menu has an anchor.
  return (
    <>
      <button
        type="button"
        className={styles.chip}
        title={label}
        disabled={games.length === 0}
        {...menu.button()}
      >
        {children}
        <span className="visually-hidden">{label}</span>
      </button>
      {menu.anchor && (
        <QgPopover anchor={menu.anchor} align="right" label={label} onClose={menu.close}>
          <QgMenuHead>{label}</QgMenuHead>
          {games.map(({ id, name }) => (
            <QgMenuItem key={id} onClick={menu.choose(() => onPick(id))}>
              {name}
            </QgMenuItem>
          ))}
        </QgPopover>
      )}
    </>
  );
}
