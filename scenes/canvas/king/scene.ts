/*
 * Turns successive states of the king game into movement and draws them in one of two designs.
 * update() compares the new state with the last one and starts a swap, a pulse, floats or
 * confetti; step() ages these and drops what is over; draw() builds a frame from the props and the
 * ages without changing them. The first update only notes which gifts are already there, so a page
 * that opens late does not replay them.
 */
import type { KingEntry, KingOfTheHillState } from '#shared/stream-overlays/states.ts';
import type { KingOfTheHillStyle } from '#shared/stream-overlays/styles.ts';
import { formatLikeCount } from '#shared/stream-overlays/words.ts';
import { Confetti } from '../confetti.ts';
import { drawGift } from '../figures.ts';
import { between, clamp01, pick } from '../math.ts';
import type { CanvasScene } from '../scene.ts';
import { placed } from '../shapes.ts';
import { text } from '../text.ts';
import type { KingWords } from './frame.ts';
import { GOLD } from './frame.ts';
import { drawRibbon } from './ribbon.ts';
import { drawRoyal } from './royal.ts';

export interface KingProps extends Pick<KingOfTheHillStyle, 'design' | 'title' | 'showChallenger'> {
  state: KingOfTheHillState;
  words: KingWords;
  locale?: string;
  still?: boolean;
}

/**
 * Has to outlast what the designs draw from `swapAge`, the longest being the crown's hop of 0.95
 * s, or that would break off.
 */
const SWAP_S = 1.3;
const FLOAT_S = 1.6;
const MAX_FLOATS = 14;

const DESIGNS = {
  royal: {
    draw: drawRoyal,
    confettiY: 150,
    // A function, since each gift needs a random place of its own: here from 215 to 245 or from
    // 555 to 585, on either side of the avatar.
    floatStart: () => ({ x: pick([215, 555]) + between(0, 30), y: 330 }),
    floatRise: 110,
  },
  ribbon: {
    draw: drawRibbon,
    confettiY: 260,
    floatStart: () => ({ x: between(220, 560), y: 228 }),
    floatRise: 70,
  },
};

/** A gift with its coins, rising beside the king. */
interface Float {
  image: string | null;
  amount: number;
  x: number;
  y: number;
  age: number;
}

export class KingScene implements CanvasScene<KingProps> {
  swap: { oldKing: KingEntry | null; age: number } | null = null;
  floats: Float[] = [];
  pulse = 0;
  private seen = 0;
  private readonly confetti = new Confetti();

  constructor(private props: KingProps) {}

  update(props: KingProps, first: boolean): void {
    const before = this.props.state;
    // Set before animate(), which reads the design from it. `seen` is raised only afterwards, as
    // animate() needs the old value to tell new gifts from known ones.
    this.props = props;
    if (!first && !props.still) this.animate(before, props.state);
    this.seen = Math.max(this.seen, props.state.seq);
  }

  step(dt: number): void {
    if (this.swap) this.swap.age += dt;
    if (this.swap && this.swap.age > SWAP_S) this.swap = null;
    // From 1 to 0 in a third of a second. draw() takes half a sine wave of it, so the avatar
    // swells and shrinks again without a jump.
    this.pulse = Math.max(0, this.pulse - 3 * dt);
    for (const float of this.floats) float.age += dt;
    this.floats = this.floats.filter(({ age }) => age <= FLOAT_S);
    this.confetti.step(dt);
  }

  draw(c: CanvasRenderingContext2D, clock: number): void {
    const { design, title, words, state, showChallenger, locale } = this.props;
    const { draw, floatRise } = DESIGNS[design];
    const format = (coins: number) => formatLikeCount(coins, locale);
    draw(c, {
      title: title.toUpperCase(),
      words,
      king: state.king,
      challenger: state.challengers[0] ?? null,
      showChallenger,
      oldKing: this.swap?.oldKing ?? null,
      swapAge: this.swap?.age ?? Number.POSITIVE_INFINITY,
      swell: Math.sin(this.pulse * Math.PI),
      clock,
      format,
    });
    for (const { image, amount, x, y, age } of this.floats) {
      const progress = age / FLOAT_S;
      // Opaque for the first half of the rise; at 1.2 s, with `progress` at 0.75, the opacity is
      // 0.5.
      placed(c, { x, y: y - progress * floatRise, opacity: clamp01(2 * (1 - progress)) }, () => {
        drawGift(c, image, 38, { x: 0, y: 0 });
        text(c, `+${format(amount)}`, 0, 38, { font: '800 17px', color: GOLD, outlined: true });
      });
    }
    this.confetti.draw(c);
  }

  private animate(before: KingOfTheHillState, { reign, king, recent }: KingOfTheHillState): void {
    const { confettiY, floatStart } = DESIGNS[this.props.design];
    if (reign !== before.reign) {
      // A lower reign is a reset: nobody is shown losing the crown, but the swap still runs.
      this.swap = { oldKing: reign > before.reign ? before.king : null, age: 0 };
      this.confetti.burst({ x: 400, y: confettiY, count: 130, speed: [250, 700] });
    } else if ((king?.score ?? 0) > (before.king?.score ?? 0)) {
      this.pulse = 1;
    }
    const fresh = recent
      .filter(({ seq }) => seq > this.seen)
      .map(({ image, amount }) => ({ image, amount, ...floatStart(), age: 0 }));
    this.floats = [...this.floats, ...fresh].slice(-MAX_FLOATS);
  }
}
