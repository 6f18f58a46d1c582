import type { SoundOverlapSettings } from '#shared/rules/sound-overlap.ts';

export const TIMELINE_SECONDS = 10;
/** A skipped sound has no length of its own. */
const GHOST_SECONDS = 1.2;
/** A sound that starts exactly when another ends doesn't overlap it. */
const EPS = 1e-9;
const NORMAL_PRIORITY = 50;
const BIG_PRIORITY = 90;
export const BIG_SLOT = 4;

/** Seven gifts in the order in which they land; times in seconds. */
const BURST = [
  { at: 0.1, dur: 4.4 },
  { at: 0.9, dur: 3.2 },
  { at: 1.7, dur: 4.2 },
  { at: 2.5, dur: 2.6 },
  { at: 2.9, dur: 3.8 },
  { at: 6, dur: 2.2 },
  { at: 7.2, dur: 2.6 },
].map((times, slot) => ({ ...times, slot, priority: slot === BIG_SLOT ? BIG_PRIORITY : NORMAL_PRIORITY }));

export type BarKind = 'play' | 'cut' | 'quiet' | 'skip';

export interface OverlapBar {
  slot: number;
  start: number;
  end: number;
  kind: BarKind;
  priority: number;
  big: boolean;
  /** The stretch in which a higher sound turns it down. */
  duck?: { from: number; to: number };
  lane: number;
}

export interface OverlapTimeline {
  bars: OverlapBar[];
  lanes: number;
  kinds: ReadonlySet<BarKind | 'duck'>;
}

/** Decides the new bar's kind, and changes the earlier bars that it stops or turns down. */
type Rule = (bar: OverlapBar, heard: OverlapBar[], settings: SoundOverlapSettings) => BarKind;

const soundingAt = (heard: OverlapBar[], at: number) => heard.filter(({ end }) => end > at + EPS);

const RULES: Record<SoundOverlapSettings['mode'], Rule> = {
  off: () => 'play',

  cooldown({ start }, heard, { cooldown_ms, cooldown_scope }) {
    // Every slot is a different sound.
    const last = cooldown_scope === 'category' ? heard.at(-1) : undefined;
    return last && (start - last.start) * 1000 < cooldown_ms - EPS ? 'skip' : 'play';
  },

  bouncer({ start }, heard, { bouncer_max, bouncer_overflow }) {
    const sounding = soundingAt(heard, start);
    const [oldest] = sounding;
    if (!oldest || sounding.length < bouncer_max) return 'play';
    if (bouncer_overflow === 'drop-new') return 'skip';
    oldest.end = start;
    oldest.kind = 'cut';
    return 'play';
  },

  priority({ start, end, priority }, heard, { priority_overlap }) {
    const sounding = soundingAt(heard, start);
    if (sounding.some((other) => other.priority > priority))
      return priority_overlap === 'skip' ? 'skip' : 'quiet';
    for (const other of sounding) {
      if (other.priority < priority && other.kind === 'play')
        other.duck ??= { from: start, to: Math.min(other.end, end) };
    }
    return 'play';
  },
};

/** The telling bars get the top lanes, since a low drawing leaves out the last ones. */
function assignLanes(bars: OverlapBar[]): number {
  const rank = ({ big, kind, duck }: OverlapBar) => (big ? 0 : kind !== 'play' || duck ? 1 : 2);
  const placed: OverlapBar[] = [];
  for (const bar of bars.toSorted((a, b) => rank(a) - rank(b) || a.start - b.start)) {
    const overlapping = placed.filter(({ start, end }) => end > bar.start + EPS && bar.end > start + EPS);
    while (overlapping.some(({ lane }) => lane === bar.lane)) bar.lane += 1;
    placed.push(bar);
  }
  return Math.max(...bars.map(({ lane }) => lane)) + 1;
}

/** What becomes of each sound of a fixed burst of gifts under these settings. */
export function simulateOverlap(settings: SoundOverlapSettings): OverlapTimeline {
  const bars: OverlapBar[] = [];
  for (const { slot, at, dur, priority } of BURST) {
    const big = settings.mode === 'priority' && priority > NORMAL_PRIORITY;
    const bar: OverlapBar = { slot, start: at, end: at + dur, kind: 'play', priority, big, lane: 0 };
    bar.kind = RULES[settings.mode](
      bar,
      bars.filter(({ kind }) => kind !== 'skip'),
      settings,
    );
    if (bar.kind === 'skip') bar.end = at + GHOST_SECONDS;
    bars.push(bar);
  }
  const kinds = new Set(bars.flatMap(({ kind, duck }) => (duck ? [kind, 'duck' as const] : [kind])));
  return { bars, lanes: assignLanes(bars), kinds };
}
