/*
 * Opens the release notes in the look that is switched on, and for the quiet look decides which
 * releases to show and when. The mode and the welcome selection are fixed on first render, because
 * leaving records releases as seen and would otherwise change what is on screen. In welcome mode
 * the dialog waits for its turn in the welcome queue, and closes itself when there is nothing to
 * tell. Every way out of the quiet dialog goes through one function, which does the recording
 * before the caller's own handler runs.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { useGames, useUserGames } from '#launcher/data/games.ts';
import { useChangelogs } from '#launcher/data/media.ts';
import { useQuietPopups } from '#launcher/kit/root-class.ts';
import { useT } from '#launcher/kit/text.ts';
import { useWelcomeStep } from '../welcome/use-welcome-step.ts';
import { ClassicChangelogModal } from './classic-changelog.tsx';
import type { ChangelogMode } from './quiet-changelog.tsx';
import { QuietChangelog } from './quiet-changelog.tsx';
import type { ChangelogRelease } from './release.ts';
import { targetOf } from './release.ts';
import { markAllSeen, readLegacy, readSeen, selectWelcomeReleases } from './seen-releases.ts';

export interface ChangelogModalProps {
  releases: readonly ChangelogRelease[];
  onClose: () => void;
  title?: string;
  mode?: ChangelogMode;
  onSeeAll?: () => void;
  onOpenGame?: (gameId: string) => void;
  onReadNotes?: (release: ChangelogRelease) => void;
}

export function ChangelogModal(props: ChangelogModalProps) {
  const { data: games } = useGames();
  const gamesById = useMemo(() => new Map(games.map((game) => [game.id, game])), [games]);
  return useQuietPopups() ? (
    <QuietChangelogModal {...props} gamesById={gamesById} />
  ) : (
    <ClassicChangelogModal {...props} gamesById={gamesById} />
  );
}

/**
 * An explicit mode wins, then a title means history. Otherwise a single release passed in while
 * several are known means welcome: 1 of 8 gives "welcome", 3 of 8 gives "all", and 1 of 1 gives
 * "all".
 */
const modeOf = (
  { mode, title, releases }: ChangelogModalProps,
  all: readonly ChangelogRelease[],
): ChangelogMode => {
  if (mode) return mode;
  if (title) return 'history';
  return releases.length === 1 && all.length > 1 ? 'welcome' : 'all';
};

type QuietProps = ChangelogModalProps & Pick<Parameters<typeof QuietChangelog>[0], 'gamesById'>;

function QuietChangelogModal(props: QuietProps) {
  const { releases, gamesById, title, onClose, onSeeAll, onOpenGame, onReadNotes } = props;
  const t = useT();
  const { data: userGames } = useUserGames();
  const { data: known } = useChangelogs();
  // Falls back to the releases passed in while the full list is absent or empty.
  const all: readonly ChangelogRelease[] = known?.length ? known : releases;
  const library = new Set(userGames.map(({ gameId }) => gameId));
  const isRelevant = (release: ChangelogRelease) =>
    targetOf(release) === 'desktop' || library.has(targetOf(release));

  // Decided when the dialog opens: what it writes down mustn't change what it shows.
  const [mode] = useState(() => modeOf(props, all));
  // Reads the seen marks once, before leave can overwrite them.
  const [selection] = useState(() => selectWelcomeReleases(all, isRelevant, readSeen(), readLegacy()));
  const isWelcome = mode === 'welcome';
  const isEmpty = isWelcome && !selection.releases.length;
  // Asks for a place in the queue only if there is something to show, so an empty welcome doesn't
  // hold up other steps.
  const queue = useWelcomeStep(['whatsnew'], isWelcome && !isEmpty);

  // History shows just the releases it was handed, so closing it leaves the seen marks alone.
  const leave = () => {
    if (mode !== 'history') markAllSeen(all);
    onClose();
  };
  // Lets the effect call the latest leave without listing it as a dependency, which would rerun
  // the effect on each render.
  const leaveAtOnce = useEffectEvent(leave);
  const hasClosed = useRef(false);
  useEffect(() => {
    // Strict rendering comes by twice.
    if (isEmpty && !hasClosed.current) leaveAtOnce();
    hasClosed.current = isEmpty;
  }, [isEmpty]);

  // Wraps a handler so that the dialog is left first. A missing handler stays undefined, which
  // lets the dialog hide the matching button.
  const leaveFor = <A extends unknown[]>(go: ((...args: A) => void) | undefined) =>
    go &&
    ((...args: A) => {
      leave();
      go(...args);
    });

  // Must stay below the hooks, since React needs them to run in the same order on each render.
  if (isEmpty || (isWelcome && !queue.active)) return null;
  const relevant = all.filter(isRelevant);
  // If no known release concerns the app or the streamer's own games, "all" shows the whole list
  // instead of an empty dialog.
  const shown = {
    welcome: selection.releases,
    all: relevant.length ? relevant : all,
    history: releases,
  }[mode];
  return (
    <QuietChangelog
      releases={shown}
      gamesById={gamesById}
      mode={mode}
      title={mode === 'history' && title ? title : t("What's new")}
      since={selection.since}
      queue={isWelcome ? queue : null}
      onClose={leave}
      onSeeAll={leaveFor(onSeeAll)}
      onOpenGame={leaveFor(onOpenGame)}
      onReadNotes={leaveFor(onReadNotes)}
    />
  );
}
