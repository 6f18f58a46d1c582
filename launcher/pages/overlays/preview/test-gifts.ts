import { balloonAirOf } from '#shared/stream-overlays/gift-worth.ts';
import { BALLOON_POP_LIMITS, KING_OF_THE_HILL_LIMITS } from '#shared/stream-overlays/limits.ts';
import type { OverlayState } from '#shared/stream-overlays/records.ts';
import type {
  BalloonPopState,
  GiftLogState,
  KingEntry,
  KingOfTheHillState,
} from '#shared/stream-overlays/states.ts';
import type { KindOverlayType } from '../families.ts';
import { sampleViewer } from './samples.ts';

interface TestOptions {
  /** The balloon's size. */
  popRoses: number;
}

/** What each of the first five sample viewers gives, in turn. */
const KING_AMOUNTS = [99, 299, 30, 500, 1];

/** Every fourth test gift is the big one. */
const testDrops = (seq: number, count: number) =>
  Array.from({ length: count }, (_, index): [seq: number, gift: number] => [
    seq + index + 1,
    index % 4 === 3 ? 1 : 0,
  ]);

const intoLog = (state: GiftLogState, count: number): GiftLogState => ({
  ...state,
  seq: state.seq + count,
  drops: [...state.drops, ...testDrops(state.seq, count)],
});

function intoBalloon(state: BalloonPopState, count: number, { popRoses }: TestOptions): BalloonPopState {
  const size = Math.max(1, popRoses);
  const drops = [...state.drops];
  let { pops, level } = state;
  let air = (level / 1000) * size;
  for (const [seq, gift] of testDrops(state.seq, count)) {
    air += balloonAirOf(state.gifts[gift]?.value ?? 1);
    const popped = air >= size ? 1 : 0;
    if (popped) air = Math.min(size / 2, air - size);
    pops += popped;
    level = Math.round((1000 * air) / size);
    drops.push([seq, gift, level, popped]);
  }
  return { ...state, seq: state.seq + count, pops, level, drops: drops.slice(-BALLOON_POP_LIMITS.drops) };
}

function withNextKingGift(before: KingOfTheHillState): KingOfTheHillState {
  const { king, challengers, reign, recent } = before;
  const turn = before.seq % KING_AMOUNTS.length;
  const viewer = sampleViewer(turn);
  const amount = KING_AMOUNTS[turn] ?? 0;
  const seq = before.seq + 1;
  const state = {
    ...before,
    seq,
    recent: [...recent, { seq, image: null, amount }].slice(-KING_OF_THE_HILL_LIMITS.recent),
  };
  const isSender = (entry: KingEntry) => entry.viewer.name === viewer.name;
  if (king && isSender(king)) return { ...state, king: { viewer, score: king.score + amount } };
  const sender = { viewer, score: (challengers.find(isSender)?.score ?? 0) + amount };
  if (!king || sender.score > king.score)
    return { ...state, king: sender, challengers: [], reign: reign + 1 };
  const ranked = [...challengers.filter((entry) => !isSender(entry)), sender].sort(
    (a, b) => b.score - a.score,
  );
  return { ...state, challengers: ranked.slice(0, KING_OF_THE_HILL_LIMITS.challengers) };
}

type Simulation<State> = (state: State, count: number, options: TestOptions) => State;

const SIMULATIONS: { [Type in KindOverlayType]?: Simulation<OverlayState<Type>> } = {
  coin_jar: intoLog,
  gift_rain: intoLog,
  balloon_pop: intoBalloon,
  king_of_the_hill: (state, count) => Array.from({ length: count }).reduce(withNextKingGift, state),
};

/** A sample state after `count` test gifts in all. Only the gift scenes take any. */
export function withTestGifts<Type extends KindOverlayType>(
  type: Type,
  state: OverlayState<Type>,
  count: number,
  options: TestOptions,
): OverlayState<Type> {
  const simulate = SIMULATIONS[type];
  return simulate && count > 0 ? simulate(state, count, options) : state;
}
