/*
 * Lays out the quiet release notes: a head with pictures and a summary, a folding list of cards,
 * and a footer with the ways on. The head is derived from the distinct targets of the releases
 * shown, so several releases of one game count once. The list element is measured by the fold,
 * which decides how many cards are rendered, and each card calls back when its height changes so
 * that the fold can measure again. What counts as seen or relevant is settled by the caller.
 */
import { useRef } from 'react';
import { wideArt } from '#launcher/kit/art/game-art.ts';
import { Button } from '#launcher/kit/button.tsx';
import { FoldButton } from '#launcher/kit/fold/fold-button.tsx';
import { useFold } from '#launcher/kit/fold/use-fold.ts';
import { PopIcon } from '#launcher/kit/icons/popup-icons.tsx';
import { DialogLede, DialogTitle } from '#launcher/kit/layers/modal-dialog.tsx';
import { CloseButton, QueueStatus, QuietSheet, SheetFooter } from '#launcher/kit/sheet/sheet.tsx';
import type { Translate } from '#launcher/kit/text.ts';
import { tCount, useLocale, useT } from '#launcher/kit/text.ts';
import type { CatalogGame } from '#shared/games/catalogue.ts';
import { textKey } from '#shared/text-key.ts';
import { welcomeQueueText } from '../welcome/use-welcome-step.ts';
import type { WelcomeStepView } from '../welcome/welcome-queue.ts';
import styles from './quiet-changelog.module.css';
import type { ChangelogRelease } from './release.ts';
import { targetOf } from './release.ts';
import { ReleaseCard } from './release-card.tsx';
import { releaseDay } from './release-text.ts';

/**
 * The mode picks the summary line, and "welcome" is the one that can show the "since" date.
 */
export type ChangelogMode = 'welcome' | 'all' | 'history';

interface Props {
  releases: readonly ChangelogRelease[];
  gamesById: ReadonlyMap<string, CatalogGame>;
  mode: ChangelogMode;
  title: string;
  /**
   * Null leaves out the "Since" line.
   */
  since: string | null;
  /**
   * Null outside the welcome flow. The status is drawn only when the queue has more than one step.
   */
  queue: WelcomeStepView | null;
  /**
   * Serves Escape, the close button and "Got it" alike.
   */
  onClose: () => void;
  /**
   * Without it, the footer has no "See all" button.
   */
  onSeeAll?: () => void;
  onOpenGame?: (gameId: string) => void;
  onReadNotes?: (release: ChangelogRelease) => void;
}

const RESERVE = 52;
/**
 * Keeps the head to three pictures, however many games have changed.
 */
const MAX_PICTURES = 3;

/**
 * Only the welcome mode counts targets: "desktop" plus two games gives a count of 2 and the
 * sentence that names the app as well. History has no summary, so the sheet then gets no
 * description either.
 */
function ledeFor(mode: ChangelogMode, targets: ReadonlySet<string>, t: Translate): string | null {
  if (mode === 'history') return null;
  if (mode === 'all') return t('Every update to the app and your games, newest first.');
  const hasApp = targets.has('desktop');
  // The application is a target too, but must not be counted as a game.
  const games = targets.size - (hasApp ? 1 : 0);
  // No games leaves the app as the only subject, and avoids a sentence about 0 games.
  if (!games) return t('The app updated itself with new features and fixes.');
  const text = hasApp
    ? textKey('The app updated itself and {count} of your games got new events and fixes.')
    : textKey('{count} of your games got new events and fixes.');
  // One text serves as both singular and plural form, as its wording fits any count.
  return tCount(games, text, text);
}

/** What changed in the application and in the streamer's games. */
export function QuietChangelog(props: Props) {
  const { releases, gamesById, mode, title, since, queue, onClose, onSeeAll, onOpenGame, onReadNotes } =
    props;
  const t = useT();
  const locale = useLocale();
  const list = useRef<HTMLDivElement>(null);
  // Gets the full number of releases, not the number rendered, so that it can tell how many are
  // hidden.
  const fold = useFold(list, releases.length, RESERVE);
  const targets = new Set(releases.map(targetOf));
  const lede = ledeFor(mode, targets, t);
  // Follows the order in which targets first appear in the releases. Targets outside the catalogue
  // and games without wide art fall out through the empty arrays, before the cut, so they don't
  // use up one of the three places.
  const pictures = [...targets]
    .flatMap((target) => gamesById.get(target) ?? [])
    .flatMap((game) => wideArt(game) || [])
    .slice(0, MAX_PICTURES);
  return (
    <QuietSheet size="l" describedBy={lede ? 'lede' : undefined} onEscape={onClose}>
      <header className={styles.head}>
        <div className={styles.pictures} aria-hidden>
          {pictures.map((picture) => (
            <img key={picture} src={picture} alt="" draggable={false} />
          ))}
        </div>
        <span className={styles.mark} aria-hidden>
          <PopIcon name="bolt" />
        </span>
        <div>
          {mode === 'welcome' && since && (
            <small>{t('Since {date}', { date: releaseDay(since, locale) })}</small>
          )}
          <DialogTitle>{title}</DialogTitle>
          {lede && <DialogLede>{lede}</DialogLede>}
        </div>
        <CloseButton onClick={onClose} />
      </header>
      <div className={styles.body}>
        <div ref={list} className={fold.className} onScroll={fold.onScroll}>
          {releases.slice(0, fold.shown).map((release) => (
            <ReleaseCard
              key={`${targetOf(release)} ${release.version} ${release.id}`}
              release={release}
              game={gamesById.get(targetOf(release))}
              day={releaseDay(release.date, locale)}
              onOpenGame={onOpenGame}
              onReadNotes={onReadNotes}
              onResize={fold.remeasure}
            />
          ))}
        </div>
        {fold.folds && (
          <FoldButton
            open={fold.open}
            hiddenCount={fold.hiddenCount}
            onToggle={fold.toggle}
            moreLabel={tCount(fold.hiddenCount, '+{count} more update', '+{count} more updates')}
          />
        )}
      </div>
      <SheetFooter>
        {queue && queue.total > 1 && <QueueStatus {...welcomeQueueText(queue, t)} />}
        {onSeeAll && (
          <Button look="ghost" onClick={onSeeAll}>
            {t('See all in News & updates')}
            <PopIcon name="arrow" />
          </Button>
        )}
        <Button look="primary" onClick={onClose}>
          {t('Got it')}
        </Button>
      </SheetFooter>
    </QuietSheet>
  );
}
