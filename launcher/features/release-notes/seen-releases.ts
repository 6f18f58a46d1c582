import { readStored, readStoredJson, writeStored } from '#launcher/kit/stored.ts';
import type { ChangelogRelease } from './release.ts';
import { targetOf } from './release.ts';

const SEEN_KEY = 'kvr:changelogSeen';
/** Older: nothing but the newest version of the whole list. */
export const CHANGELOG_STORAGE_KEY = 'kvr:lastSeenChangelogVersion';

/** Until when the streamer knows the releases, and up to which version of each target. */
export interface ChangelogSeenRecord {
  v: 1;
  at: string;
  targets: Readonly<Record<string, string>>;
}

export interface WelcomeSelection {
  firstRun: boolean;
  releases: readonly ChangelogRelease[];
  /** Since when they are new: a day or a moment. */
  since: string | null;
}

type Releases = readonly ChangelogRelease[];
type IsRelevant = (release: ChangelogRelease) => boolean;

export function readSeen(): ChangelogSeenRecord | null {
  const stored = readStoredJson(SEEN_KEY) as Partial<ChangelogSeenRecord> | null | undefined;
  const isValid =
    stored?.v === 1 && typeof stored.at === 'string' && typeof stored.targets === 'object' && stored.targets;
  return isValid ? (stored as ChangelogSeenRecord) : null;
}
export const readLegacy = (): string | null => readStored(CHANGELOG_STORAGE_KEY);

/** All of them, also those of games that the streamer doesn't have. The list begins with the newest. */
export function markAllSeen(releases: Releases, now = new Date()): ChangelogSeenRecord {
  const newest = [...releases].reverse().map((release) => [targetOf(release), release.version]);
  const record: ChangelogSeenRecord = {
    v: 1,
    at: now.toISOString(),
    targets: Object.fromEntries(newest),
  };
  writeStored(SEEN_KEY, JSON.stringify(record));
  if (releases[0]) writeStored(CHANGELOG_STORAGE_KEY, releases[0].version);
  return record;
}

/** What is new to a streamer. The list begins with the newest. */
export function selectWelcomeReleases(
  releases: Releases,
  isRelevant: IsRelevant,
  seen: ChangelogSeenRecord | null,
  legacy: string | null,
): WelcomeSelection {
  const relevant = releases.filter(isRelevant);
  if (seen) return { firstRun: false, releases: newSince(relevant, seen), since: seen.at };
  if (legacy === null) return { firstRun: true, releases: [], since: null };
  const anchor = releases.find(({ version }) => version === legacy);
  if (!anchor) return { firstRun: false, releases: relevant.slice(0, 1), since: null };
  return {
    firstRun: false,
    releases: relevant.filter(({ date }) => date > anchor.date),
    since: anchor.date,
  };
}

function newSince(relevant: Releases, { at, targets }: ChangelogSeenRecord): Releases {
  const day = at.slice(0, 10);
  return relevant.filter((release, index) => {
    const target = targetOf(release);
    const known = Object.hasOwn(targets, target) ? targets[target] : undefined;
    const knownAt = relevant.findIndex((one) => targetOf(one) === target && one.version === known);
    return knownAt < 0 ? release.date > day : index < knownAt;
  });
}

export function hasWelcomeReleases(releases: Releases, isRelevant: IsRelevant): boolean {
  const { firstRun, releases: found } = selectWelcomeReleases(releases, isRelevant, readSeen(), readLegacy());
  return !firstRun && found.length > 0;
}
