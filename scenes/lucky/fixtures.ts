/**
 * Sample entries for previews, cut from the front of one fixed list. A smaller count gives the
 * first part of a larger one with the same ids: 0 gives one entry, 7.9 gives seven, 50 gives all
 * twenty.
 */
const SAMPLES = [
  ['Tornado', 10],
  ['Low Gravity', 20],
  ['Speed Boost', 5],
  ['Spawn Zombies', 15],
  ['Night Falls', 10],
  ['Big Head Mode', 30],
  ['Slippery Floor', 8],
  ['Thunderstorm', 12],
  ['Giant Mode', 10],
  ['10 star jumps', 25],
  ['Reverse Controls For Thirty Seconds', 6],
  ['Heal Up', 18],
  ['Add Balls', 14],
  ['Remove Money', 9],
  ['Double Jump', 22],
  ['Fog Rolls In', 7],
  ['Tiny Mode', 16],
  ['Meteor Shower', 11],
  ['Freeze', 4],
  ['Sugar Rush', 19],
] as const;

/** One to twenty entries for a preview, while the streamer has none. */
export const luckyFixtureEntries = (count: number) =>
  SAMPLES.slice(0, Math.max(1, Math.floor(count))).map(([label, weight], index) => ({
    id: `fx-${index + 1}`,
    label,
    weight,
    imageUrl: null,
  }));
