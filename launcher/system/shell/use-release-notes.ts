/*
 * Holds the release notes that are on show, or null for none. When the changelogs arrive, the
 * newest one opens by itself if its version differs from the stored one or if welcome releases are
 * found. Closing stores the version, so the order of the list matters: index 0 has to be the
 * newest.
 */
import { useCallback, useEffect, useState } from 'react';
import { useChangelogs } from '#launcher/data/media.ts';
import type { ChangelogMode } from '#launcher/features/release-notes/quiet-changelog.tsx';
import type { ChangelogRelease } from '#launcher/features/release-notes/release.ts';
import { targetOf } from '#launcher/features/release-notes/release.ts';
import {
  CHANGELOG_STORAGE_KEY,
  hasWelcomeReleases,
  readLegacy,
} from '#launcher/features/release-notes/seen-releases.ts';
import { writeStored } from '#launcher/kit/stored.ts';

interface Shown {
  mode: ChangelogMode;
  releases: readonly ChangelogRelease[];
}

/** Tells of new releases once, and of all of them on demand. */
export function useReleaseNotes(libraryIds: ReadonlySet<string>) {
  const { data: releases } = useChangelogs();
  const [shown, setShown] = useState<Shown | null>(null);

  useEffect(() => {
    const newest = releases?.[0];
    if (!newest) return;
    const isRelevant = (release: ChangelogRelease) =>
      targetOf(release) === 'desktop' || libraryIds.has(targetOf(release));
    // The effect runs again when the library changes; notes that are already open are kept, not
    // replaced.
    if (readLegacy() !== newest.version || hasWelcomeReleases(releases, isRelevant))
      setShown((present) => present ?? { mode: 'welcome', releases: [newest] });
  }, [releases, libraryIds]);

  const showAllReleases = useCallback(() => {
    if (releases?.length) setShown({ mode: 'all', releases });
  }, [releases]);

  function close() {
    // Both modes begin with the newest release, so its version is the one stored either way.
    const [first] = shown?.releases ?? [];
    if (first) writeStored(CHANGELOG_STORAGE_KEY, first.version);
    setShown(null);
  }
  return { shown, showAllReleases, close };
}
