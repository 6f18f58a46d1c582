/*
 * Lists the latest new games and updates, as many as the panel has room for. The items are built
 * from the catalogue and the changelogs, and the measured height of the list decides how many rows
 * are drawn. A row opens its game, and its button adds the game or, once it is in the library,
 * opens it as well.
 */
import { useMemo, useState } from 'react';
import { useGames } from '#launcher/data/games.ts';
import { useChangelogs } from '#launcher/data/media.ts';
import { useAddFlow } from '#launcher/features/catalogue/add-flow.ts';
import { useLiveGame } from '#launcher/features/live/live-game-provider.tsx';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { QlIcon } from '#launcher/kit/icons/launcher-icons.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { Panel, PanelLink } from './panel.tsx';
import styles from './whats-new.module.css';
import type { WhatsNewItem } from './whats-new-items.ts';
import { feedDay, whatsNewItems } from './whats-new-items.ts';

/** No line of a row wraps, so none needs more. */
const ROW_HEIGHT = 72;

interface RowProps {
  item: WhatsNewItem;
  isOwned: boolean;
  /**
   * Holds for this row's game only, so other rows can still be added meanwhile.
   */
  isAdding: boolean;
  onOpen: () => void;
  onAdd: () => void;
}

function NewsRow({
  item: { game, kind, time, version = '', note },
  isOwned,
  isAdding,
  onOpen,
  onAdd,
}: RowProps) {
  const t = useT();
  const locale = useLocale();
  // Describes the game as it is in the catalogue now, and is used only for "new" items.
  const firstRelease = game.modVersion
    ? t('First release · mod v{version}', { version: game.modVersion })
    : t('First release');
  // An update without a note gets no third line.
  const line = kind === 'new' ? firstRelease : note;
  return (
    <li data-kind={kind}>
      <button type="button" className={styles.open} onClick={onOpen}>
        <Art src={squareArt(game)} name={game.name} className={styles.art} />
        <span>
          <b className="ellipsis" title={game.name}>
            {game.name}
          </b>
          <small className="ellipsis">
            <em>
              {kind === 'new' && <QlIcon name="star" size={11} />}
              {kind === 'new' ? t('New game') : t('Update v{version}', { version })}
            </em>{' '}
            <span>{feedDay(time, locale)}</span>
          </small>
          {line && (
            <small className={styles.note} title={line}>
              {line}
            </small>
          )}
        </span>
      </button>
      <Button
        size="small"
        look={isOwned ? 'quiet' : 'secondary'}
        icon={!isOwned && <QlIcon name="plus" />}
        disabled={!isOwned && isAdding}
        onClick={isOwned ? onOpen : onAdd}
      >
        {isOwned ? t('View') : t('Add')}
      </Button>
    </li>
  );
}

interface Props {
  onOpenGame: (game: CatalogGame) => void;
  onAddGame: (game: CatalogGame) => Promise<void>;
  onBrowse: () => void;
}

export function WhatsNew({ onOpenGame, onAddGame, onBrowse }: Props) {
  const t = useT();
  const { libraryGames } = useLiveGame();
  const { data: games } = useGames();
  const { data: releases } = useChangelogs();
  const { adding, add } = useAddFlow(onAddGame, 'toast');
  // Games show up before the changelogs have arrived; the updates join them later.
  const items = useMemo(() => whatsNewItems(games, releases ?? []), [games, releases]);
  // State rather than a ref, so that mounting the list renders again and hands the element to the
  // size hook.
  const [feed, setFeed] = useState<HTMLElement | null>(null);
  // The extra pixel forgives a height that falls just short: 287 px gives 288 / 72, so 4 rows,
  // where plain division would give 3. At least one row is kept, also before the list has been
  // measured.
  const fitting = Math.max(1, Math.floor((useBoxSize(feed).height + 1) / ROW_HEIGHT));
  // The count covers all items, including those that don't fit. The grid keeps its number of rows
  // even with fewer items, so a short list doesn't stretch them.
  return (
    <Panel
      title={t("What's new")}
      count={items.length}
      tools={<PanelLink onClick={onBrowse}>{t('See all')}</PanelLink>}
    >
      <ul ref={setFeed} className={styles.feed} style={{ gridTemplateRows: `repeat(${fitting}, 1fr)` }}>
        {items.slice(0, fitting).map((item) => (
          <NewsRow
            key={item.key}
            item={item}
            isOwned={libraryGames.some(({ id }) => id === item.game.id)}
            isAdding={adding.has(item.game.id)}
            onOpen={() => onOpenGame(item.game)}
            onAdd={() => add(item.game)}
          />
        ))}
      </ul>
    </Panel>
  );
}
