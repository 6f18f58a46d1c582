/*
 * Shows one release as a card: whose it is, its version and day, a list of changes that can
 * unfold, and the longer notes. The change list and the notes each keep their own open state, so
 * one can be open without the other. Both report through the same callback when they toggle,
 * because the list around the card depends on its height. The button that opens the game appears
 * only for a game in the catalogue, and only if the caller can open one.
 */
import { useState } from 'react';
import { Art } from '#launcher/kit/art/art.tsx';
import { squareArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { FOLD_ITEM } from '#launcher/kit/fold/use-fold.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { keyed } from '#launcher/kit/lists/keyed.ts';
import { Markdown } from '#launcher/kit/markdown/markdown.tsx';
import { tCount, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { ChangeBadge } from './change-badge.tsx';
import type { ChangelogRelease } from './release.ts';
import { targetOf } from './release.ts';
import styles from './release-card.module.css';
import { BADGE, notesPreview } from './release-text.ts';

/** All are listed up to the first number; of more, only the second number. */
const FEW = 3;
/**
 * Smaller than FEW, so the button never stands for a single change: 3 entries are all listed,
 * while 4 show 2 and "+2 more changes".
 */
const FIRST = 2;

interface Props {
  release: ChangelogRelease;
  /** Absent for the application, and for a game that the catalogue doesn't know. */
  game: CatalogGame | undefined;
  /**
   * Already formatted for the reader's locale; the card prints it as it is.
   */
  day: string;
  onOpenGame?: (gameId: string) => void;
  /**
   * If given, the notes button hands the release over instead of unfolding the notes in the card.
   */
  onReadNotes?: (release: ChangelogRelease) => void;
  /** The card has another height now. */
  onResize: () => void;
}

export function ReleaseCard({ release, game, day, onOpenGame, onReadNotes, onResize }: Props) {
  const t = useT();
  // A game that the catalogue doesn't know gets an empty name, and the bolt in place of its art.
  const name = targetOf(release) === 'desktop' ? t('Kelvori app') : (game?.name ?? '');
  return (
    <article className={styles.card} {...FOLD_ITEM}>
      {game ? (
        <Art src={squareArt(game)} name={game.name} className={styles.art} />
      ) : (
        <span className={styles.mark} aria-hidden>
          <PopIcon name="bolt" />
        </span>
      )}
      <div className={styles.text}>
        <header>
          <b className="ellipsis" title={name}>
            {name}
          </b>
          <span className={styles.version}>
            <PopIcon name="refresh" />v{release.version}
          </span>
          <time>{day}</time>
        </header>
        <Changes release={release} onResize={onResize} />
        <Notes release={release} onReadNotes={onReadNotes} onResize={onResize} />
      </div>
      {game && onOpenGame && (
        <Button size="small" onClick={() => onOpenGame(game.id)}>
          {t('Open')}
        </Button>
      )}
    </article>
  );
}

function Changes({ release: { entries }, onResize }: Pick<Props, 'release' | 'onResize'>) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  // Comes after the hooks, which must run even for a release without entries.
  if (!entries.length) return null;
  const isLong = entries.length > FEW;
  // An undefined end makes slice return the whole list, for short lists as well as opened ones.
  const shown = entries.slice(0, isLong && !isOpen ? FIRST : undefined);
  const badge = (type: string) => {
    // The type is a free string, so a plain lookup could find something inherited, such as
    // "constructor". The own-property check gives such names, and unknown types, an empty badge.
    const label = Object.hasOwn(BADGE, type) && BADGE[type];
    return label ? t(label) : '';
  };
  return (
    <>
      <ul className={styles.changes}>
        {keyed(shown, ({ text }) => text).map(({ key, item: { type, text } }) => (
          <li key={key}>
            <ChangeBadge type={type}>{badge(type)}</ChangeBadge>
            {text}
          </li>
        ))}
      </ul>
      {isLong && (
        <button
          type="button"
          className={styles.more}
          aria-expanded={isOpen}
          onClick={() => {
            setOpen(!isOpen);
            // Tells the list around the card to measure again, as the number of lines is changing.
            onResize();
          }}
        >
          {isOpen
            ? t('Show fewer')
            : tCount(entries.length - FIRST, '+{count} more change', '+{count} more changes')}
        </button>
      )}
    </>
  );
}

/**
 * The plain-text preview stands in only while the notes are closed and the release lists no
 * changes; otherwise the changes already say what is new.
 */
function Notes({ release, onReadNotes, onResize }: Pick<Props, 'release' | 'onReadNotes' | 'onResize'>) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  // Notes made up of nothing but white space count as absent, so no button leads to an empty text.
  const body = release.body?.trim();
  if (!body) return null;
  return (
    <>
      {!release.entries.length && !isOpen && <p className={styles.preview}>{notesPreview(body)}</p>}
      {isOpen && <Markdown text={body} />}
      <button
        type="button"
        className={styles.more}
        aria-expanded={onReadNotes ? undefined : isOpen}
        onClick={() => {
          // Returns before the toggle, so the card stays closed and keeps its height. For the same
          // reason aria-expanded is left off the button in this case.
          if (onReadNotes) return onReadNotes(release);
          setOpen(!isOpen);
          onResize();
        }}
      >
        {isOpen ? t('Hide notes') : t('Read notes')}
        <PopIcon name={isOpen ? 'down' : 'arrow'} />
      </button>
    </>
  );
}
