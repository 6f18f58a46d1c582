/*
 * Holds the small controls that the lanes, the board and the reader share. Those about a game ask
 * the news env what the user may do with it and call the env's handlers, so a caller passes little
 * more than the game. The links, the switch and the pager keep no state: they show what they are
 * given and report clicks to their caller.
 */
import type { ReactNode } from 'react';
import { Button } from '#launcher/kit/button.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { Pager } from '#launcher/kit/lists/pager.tsx';
import { Pill } from '#launcher/kit/pill.tsx';
import { useT } from '#launcher/kit/text.ts';
import { cx } from '#shared/cx.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import styles from './controls.module.css';
import { useNewsEnv } from './env.ts';
import { NIcon } from './icons.ts';
import { Hl, Meta } from './text.tsx';

/** Opens a game or adds it, whichever can be done. */
export function GameAction({ game, size = 'xs' }: { game: CatalogGame; size?: 'xs' | 'sm' }) {
  const t = useT();
  const { access, addingIds, add, onOpenGame } = useNewsEnv();
  // Decides the button: "locked" and "owned" both open the game's page, and what remains is "add".
  // The locked label is repeated as the title because the visible text may be cut.
  const offer = access(game);
  const className = cx(styles.action, size === 'xs' && styles.xs);
  if (offer.kind === 'locked') {
    return (
      <Button
        look="quiet"
        size="small"
        className={cx(className, styles.locked)}
        icon={<NIcon name="lock" />}
        title={t(offer.label)}
        onClick={() => onOpenGame(game)}
      >
        <span className="ellipsis">{t(offer.label)}</span>
      </Button>
    );
  }
  if (offer.kind === 'owned') {
    return (
      <Button size="small" className={className} onClick={() => onOpenGame(game)}>
        {t('Open')}
      </Button>
    );
  }
  // The set of ids is shared through the env, so all buttons for this game turn busy together.
  // Disabling them keeps a second click from adding the game twice.
  const isAdding = addingIds.has(game.id);
  return (
    <Button
      size="small"
      className={className}
      icon={<NIcon name="plus" />}
      aria-label={t('Add {name}', { name: game.name })}
      busy={isAdding}
      disabled={isAdding}
      onClick={() => add(game)}
    >
      {t('Add')}
    </Button>
  );
}

export function OwnStatus({ game, long }: { game: CatalogGame; long?: boolean }) {
  const t = useT();
  const { access, liveGameId } = useNewsEnv();
  // Checked before ownership, so the live game shows its pill and not the library note as well. A
  // game that is neither live nor owned renders nothing.
  if (game.id === liveGameId) {
    return (
      <span title={t('Gifts go to this game')}>
        <Pill tone="ok">{t('Live game')}</Pill>
      </span>
    );
  }
  return (
    access(game).kind === 'owned' && <Meta tone="ok">{long ? t('In your library') : t('In library')}</Meta>
  );
}

/** A game's name that opens its page. Its place may set `--name-lines`. */
export function GameName({ game }: { game: CatalogGame }) {
  const { onOpenGame } = useNewsEnv();
  return (
    <button type="button" className={styles.name} title={game.name} onClick={() => onOpenGame(game)}>
      <span>
        <Hl text={game.name} />
      </span>
    </button>
  );
}

interface TextLinkProps {
  icon?: 'arrow' | 'right';
  title?: string;
  onClick: () => void;
  children: ReactNode;
}

/**
 * The title and onClick travel in the rest props straight to Button.
 */
export const TextLink = ({ icon = 'right', children, ...button }: TextLinkProps) => (
  <Button look="link" className={styles.link} {...button}>
    <span className="ellipsis">{children}</span>
    <NIcon name={icon} />
  </Button>
);

export function OnlyMine({ mine, onMine }: { mine: boolean; onMine: (mine: boolean) => void }) {
  const t = useT();
  return (
    <div className={styles.mine}>
      <Switch
        label={t('Only my games')}
        tooltip={t('Only show updates for games in your library')}
        on={mine}
        onChange={onMine}
      />
    </div>
  );
}

/** Counted from 1, both ends included. */
export interface Range {
  from: number;
  to: number;
  total: number;
}

/** Pages from any position: all it tells the kit's pager is whether there is a page before and one after. */
export function RangePager({ from, to, total, onPage }: Range & { onPage: (direction: -1 | 1) => void }) {
  const t = useT();
  // Turns a range into a tiny page number. For 4 to 8 of 20, page is 1 of 3 pages, so both
  // directions exist: next asks for 2 and becomes 1, previous asks for 0 and becomes -1. For 1 to
  // 5 of 5, page is 0 of 1 and there is nowhere to go.
  const page = from > 1 ? 1 : 0;
  return (
    <Pager
      page={page}
      pages={page + (to < total ? 2 : 1)}
      onPage={(next) => onPage(next > page ? 1 : -1)}
      previousLabel={t('Newer')}
      nextLabel={t('Older')}
      position={
        <>
          <b>{`${from}–${to}`}</b> {t('of {total}', { total })}
        </>
      }
    />
  );
}
