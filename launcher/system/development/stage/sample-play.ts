/*
 * Composes a complete play message from a few sample choices, using fixture entries in place of a
 * real game's. The design decides between wheel and cards, and each call draws a new id and seed,
 * so equal choices still make separate plays.
 */
import { luckyFixtureEntries } from '#scenes/lucky/fixtures.ts';
import { composeLuckyPlay } from '#shared/lucky/compose-play.ts';
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import { isLuckyCardDesign, luckyMaxEntriesFor } from '#shared/lucky/designs.ts';
import { luckyText } from '#shared/lucky/on-stream-text.ts';
import { randomIntFrom } from '#shared/lucky/pick.ts';
import { DEFAULT_LUCKY_STYLE } from '#shared/lucky/style.ts';
import type { LuckyThemeId } from '#shared/lucky/theme-ids.ts';

/**
 * The empty list means that the fixtures keep their own labels. `satisfies` preserves the three
 * keys for `keyof typeof LABELS`.
 */
const LABELS = {
  short: [],
  long: ['Reverse Controls For Thirty Seconds', 'Supercalifragilistic', 'Everybody Walks Backwards Now'],
  japanese: ['竜巻', '低重力モード', 'ゾンビの大群が押し寄せてくる', '回復'],
} satisfies Record<string, string[]>;

export interface SampleChoice {
  design: LuckyDesign;
  theme: LuckyThemeId;
  count: number;
  labels: keyof typeof LABELS;
  odds: boolean;
  viewers: boolean;
}

export function samplePlay({ design, theme, count, labels, odds, viewers }: SampleChoice) {
  const kind = isLuckyCardDesign(design) ? 'cards' : 'wheel';
  const names: string[] = LABELS[labels];
  // The count is a wish, capped at what the design can hold: 20 wanted with room for 12 gives 12.
  const entries = luckyFixtureEntries(Math.min(count, luckyMaxEntriesFor(kind, design)));
  // Labels repeat in a cycle: with three long ones, entry 3 gets the first again. For `short`,
  // `index % 0` is `NaN`, the lookup gives `undefined` and the entry's label stays. Without
  // viewers the spread adds no keys at all. The result is `undefined` if no play could be
  // composed.
  return composeLuckyPlay({
    playId: crypto.randomUUID(),
    kind,
    profileGameId: 'sample',
    style: {
      ...DEFAULT_LUCKY_STYLE[kind],
      design,
      theme,
      showOdds: odds,
      title: viewers && kind === 'wheel' ? 'Chaos time' : '',
    },
    entries: entries.map((entry, index) => ({ ...entry, label: names[index % names.length] ?? entry.label })),
    seed: Math.random() * 2 ** 32,
    randomInt: randomIntFrom(Math.random),
    ...(viewers && {
      attribution: { nickname: 'Mira', avatarUrl: null, source: 'gift' },
      strings: {
        attribution: luckyText.attribution(kind, 'Mira'),
        plateTitle: luckyText.plateTitle(kind),
        upNext: luckyText.upNext('Jonas, さくら +3'),
      },
    }),
  })?.message;
}
