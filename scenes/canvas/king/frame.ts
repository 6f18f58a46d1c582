import type { KingEntry } from '#shared/stream-overlays/states.ts';
import { clamp01 } from '../math.ts';
import type { TextStyle } from '../text.ts';
import { measure } from '../text.ts';

export const GOLD = '#ffd76a';
export const MUTED = '#a9b0c2';

export interface KingWords {
  kingEmpty: string;
  kingNoChallenger: string;
  kingNext: string;
}

/** What either design needs to draw one frame. */
export interface KingFrame {
  /** In capitals. */
  title: string;
  words: KingWords;
  king: KingEntry | null;
  challenger: KingEntry | null;
  showChallenger: boolean;
  /** Who has just lost the crown. */
  oldKing: KingEntry | null;
  /** Seconds since the crown changed hands; infinite once that is over. */
  swapAge: number;
  /** How far the avatar is swollen after a gift, from 0 to 1. */
  swell: number;
  clock: number;
  format: (coins: number) => string;
}

/** How near the challenger is to the king. */
export const chase = ({ format }: KingFrame, challenger: KingEntry, king: KingEntry) => ({
  ratio: clamp01(challenger.score / Math.max(1, king.score)),
  scores: `${format(challenger.score)} / ${format(king.score)}`,
});

/** Begins behind a long word, as no line should end with an "and". */
const SECOND_LINE = /(?<=.{8}\S{5}) (.*)/;

/** What an empty throne says, on two lines where one would be squeezed. */
export const invitationLines = (
  c: CanvasRenderingContext2D,
  { words: { kingEmpty } }: KingFrame,
  { font, squeezeTo }: Required<Pick<TextStyle, 'font' | 'squeezeTo'>>,
): string[] => (measure(c, kingEmpty, font) > squeezeTo ? kingEmpty.split(SECOND_LINE, 2) : [kingEmpty]);
