/*
 * Makes up the release history of the application and of the games. Texts from three lists form
 * one pool, and each release draws its entries from it, starting at a place that depends on its
 * name or version. Dates are counted back in days from the moment passed to changelogs(), which
 * joins both histories and sorts them from new to old. Some releases are odd on purpose of the
 * data: no date, no entries, or very many.
 */
import type { Changelog, ReleaseNote } from '#shared/app/content.ts';
import { DAY_MS } from '#shared/clock.ts';
import { seeded } from '../art/seeded.ts';

/** The version that the application has at the moment. */
export const CURRENT_VERSION = '1.0.0';
/**
 * Counts the current version too, so the numbers run from 1.0.0 over 0.44.0 down to 0.1.0.
 */
const RELEASES = 45;

/**
 * Commas separate the entries here and in the two lists below, so no entry may contain one. Line
 * breaks and indents are trimmed off.
 */
const FEATURES = `Random event pools, Share codes for your gift events, A second monitor for jumpscares,
  Gift lists by country, Streaming without a game, Sounds by gift size, Webhook profiles, A wheel that mutes you,
  Goal bars for single games, Reading chat aloud, Key chords for games without a mod, A page for every update`;
const IMPROVEMENTS = `Going live takes half as long, The gift picker remembers your last search,
  Longer names for gift events, Clearer messages when a game can't be found, Smoother overlay animations,
  The library sorts faster, Sounds start without a pause, Smaller downloads, Better contrast in small print,
  Tests show which command was sent, The activity list keeps its place, Fewer questions before a repair`;
const FIXES = `A combo no longer counts twice after a lost connection, The volume slider keeps its value,
  Follow alerts show long names, The wheel stops where it should, Switching games keeps your overlays,
  Chat commands ignore blanks at the end, The mod is found on a second drive, The update notice can be closed,
  Uploads work with spaces in their names, Deleted sounds leave the list at once, The clock shows your own time,
  Jumpscares stay on top`;

const list = (texts: string) => texts.split(',').map((text) => text.trim());
/**
 * Holds 36 entries, 12 of each type. entriesOf relies on this length having no common factor with
 * its step of 7.
 */
const POOL: readonly ReleaseNote[] = [
  ...list(FEATURES).map((text) => ({ type: 'feature', text }) as const),
  ...list(IMPROVEMENTS).map((text) => ({ type: 'improvement', text }) as const),
  ...list(FIXES).map((text) => ({ type: 'fix', text }) as const),
];

/**
 * Markdown with headings, lists, a quote, a table and a link. It becomes the body of 0.44.0, the
 * release before the current one.
 */
const NOTES = `## What changed under the hood

This release took longer than planned, because we rebuilt how the application talks to your games.

- Every command is signed, so that nothing else on your computer can send one.
- Commands that got lost are sent again, and never run twice.
- A game that hangs no longer holds up the others.

### Before you update

1. End your stream.
2. Close the game.
3. Update, and start the game again.

> If something doesn't work afterwards, the **Repair** button on the game's page installs the mod anew.

| Game | Needs a new mod |
|---|---|
| Skyward Isles | yes |
| Moss & Mire | yes |
| Rust Harbor | no |

You find the whole story on [our page](https://kelvori.example/notes).`;

/**
 * Steps through the pool by 7 and wraps around, which mixes the types: from offset 30 it takes 30,
 * 1, 8 and so on. Up to 36 entries are all different. Beyond that they repeat, so each text gets
 * its number, as in the release with 60.
 */
function entriesOf(seed: string, count: number): ReleaseNote[] {
  const random = seeded(seed);
  const offset = Math.floor(random() * POOL.length);
  return Array.from({ length: count }, (_, index) => {
    const entry = POOL[(offset + index * 7) % POOL.length] as ReleaseNote;
    return count > POOL.length ? { ...entry, text: `${entry.text} (${index + 1})` } : entry;
  });
}

/** 1.0.0, 0.44.0, 0.43.0 … with a small one in between now and then. */
const versionOf = (index: number) => (index === 0 ? CURRENT_VERSION : `0.${RELEASES - index}.0`);

/**
 * The long body for salt-and-signal 2.0.0, which also has 25 entries.
 */
const LONG_GAME_NOTES = `# The long night

The biggest update so far: a second tower, a winter, and a lamp that your viewers can turn.

## The second tower

Across the bay stands a tower that nobody has lit for years. You reach it by boat, as long as the sea allows it.

- The boat carries two cans of oil, or one and a passenger.
- Gulls follow the boat when a viewer sends them.
- A lamp that goes out over there stays out until you return.

## Winter

From the tenth night on the bay freezes. Ships come less often, and visitors come on foot.

1. Ice grows from the shore.
2. Fog lasts twice as long.
3. The kettle matters.

## For your gift events

Every command now waits until the lamp room has loaded, so that no gift is lost while you climb the stairs. Commands that arrive together run in the order in which they were sent.

> Events that you made before this update keep working as they are.

## Smaller things

- The logbook remembers the name of every ship.
- The foghorn has a volume of its own.
- Stairs can be taken two at a time.
- The radio finds a third station.
- Rain runs down the right side of the glass.
- The cat has a basket.
- Matches are no longer used up by looking at them.
- The tide table agrees with the tide.
- Night four is a little shorter.
- The credits can be skipped.

## Known problems

On some machines the northern lights flicker while the game is being recorded. Switching them off in the settings helps, and a fix is on its way.

Thank you for keeping the light on.`;

/**
 * The last part replaces or adds fields of the finished changelog, such as its entries, body or
 * date.
 */
type GameReleaseRow = readonly [slug: string, version: string, ageInDays: number, more?: Partial<Changelog>];

/**
 * Rows may stand in any order, since changelogs() sorts by age.
 */
const GAME_RELEASES: readonly GameReleaseRow[] = [
  ['skyward-isles', '2.4.1', 2],
  ['coral-drift', '1.0.0', 3],
  ['orchard-panic', '1.8.0', 8],
  ['skyward-isles', '2.4.0', 19],
  ['infinite-pizza', '4.0.3', 24],
  ['rust-harbor', '1.8.2', 40],
  ['moss-and-mire', '1.9.0', 52],
  ['polar-run', '0.9.4', 58],
  ['skyward-isles', '2.3.0', 90],
  ['shelves-and-sorcery', '1.2.3', 101],
  ['blockfolk', '1.6.0', 130],
  ['gta-v-legacy', '3.0.1', 171],
  ['paper-pilots', '1.2.0', 10],
  ['salt-and-signal', '2.0.0', 14, { entries: entriesOf('salt-and-signal', 25), body: LONG_GAME_NOTES }],
  ['ember-station', '1.3.0', 45, { entries: [], body: 'The timetable is **on time** again (mostly).' }],
  ['kiln-and-kettle', '1.0.1', 25, { entries: [] }],
  // Older than every release of the seeded account's own games.
  ['moon-courier', '0.7.0', 215],
  ['moon-courier', '0.6.0', 260, { date: '', publishedAt: undefined }],
];

/**
 * firstStart is in milliseconds. A later value moves all dates along and leaves the ages as they
 * are.
 */
export function changelogs(firstStart: number): Changelog[] {
  const at = (ageInDays: number) => new Date(firstStart - ageInDays * DAY_MS).toISOString();
  // The first ten characters of the ISO time, which makes it the day in UTC.
  const day = (ageInDays: number) => at(ageInDays).slice(0, 10);

  // Ages go up by 11 days: 1, 12, 23, 23, 45. The age stays on the entry until everything is
  // sorted.
  const ofApplication = Array.from({ length: RELEASES }, (_, index): Changelog & { age: number } => {
    const version = versionOf(index);
    // The third and the fourth came out on the same day.
    const age = 1 + (index === 3 ? 2 : index) * 11;
    // Between 2 and 7 entries, apart from the sixth release with its 60. The one without a date,
    // 0.2.0, still has publishedAt.
    return {
      age,
      id: `app-${version}`,
      target: 'desktop',
      version,
      // One of the old ones has no date any more.
      date: index === RELEASES - 2 ? '' : day(age),
      publishedAt: at(age),
      entries: entriesOf(version, index === 5 ? 60 : 2 + (index % 6)),
      ...(index === 1 && { body: NOTES }),
    };
  });
  // more is spread last, so a row's own entries replace the three drawn ones, and an empty list
  // leaves the release without any.
  const ofGames = GAME_RELEASES.map(([slug, version, age, more]) => ({
    age,
    id: `${slug}-${version}`,
    target: `game-${slug}`,
    version,
    date: day(age),
    publishedAt: at(age),
    entries: entriesOf(`${slug} ${version}`, 3),
    ...more,
  }));
  // Sorted by age and not by date, because a date can be empty. At equal age the application comes
  // first, as the sort keeps the order of the joined list: 0.41.0 stands before ember-station
  // 1.3.0, both 45 days old. The age is then taken off.
  return [...ofApplication, ...ofGames]
    .sort((a, b) => a.age - b.age)
    .map(({ age: _, ...release }) => release);
}
