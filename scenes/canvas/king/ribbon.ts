/*
 * Draws the king and the challenger side by side on one low strip, from the frame alone and with
 * nothing kept between calls. drawRibbon() picks whose words to show and squashes the whole
 * drawing around the line Y, so that a change of king looks like a card flipping over. The strip
 * comes first, as the rest lies on top of it. Both halves share the width: spareRoom() measures
 * what the king's words leave over, and the divider and the challenger's name move into it.
 */
import { clamp } from '#shared/limits.ts';
import type { KingEntry } from '#shared/stream-overlays/states.ts';
import { drawAvatar, drawCoin, drawCrown } from '../figures.ts';
import { TURN } from '../math.ts';
import { circle, clipped, fill, roundRect, stroke, withStops } from '../shapes.ts';
import { measure, text } from '../text.ts';
import type { KingFrame } from './frame.ts';
import { chase, GOLD, invitationLines, MUTED } from './frame.ts';

type Context = CanvasRenderingContext2D;

const STRIP = { x: 120, y: 248, w: 560, h: 108 };
const Y = 302;
const KING_X = 178;
const TEXT_X = 232;
const DIVIDER_X = 484;
const KING_ROOM = 238;
const CHALLENGER_ROOM = 90;
const CHALLENGER_X = 624;
const FLIP_S = 0.6;
const TITLE = { font: '800 13px', color: GOLD, align: 'left' } as const;
const INVITATION = { font: '800 22px', align: 'left', squeezeTo: 410 } as const;
const KING_FONT = '800 28px';
const SCORE_FONT = '800 17px';
const CHALLENGER_FONT = '700 16px';

function drawStrip(c: Context, clock: number): void {
  const edge = c.createLinearGradient(STRIP.x, 0, STRIP.x + STRIP.w, 0);
  roundRect(c, STRIP);
  fill(c, 'rgba(12,14,24,.86)');
  stroke(c, withStops(edge, ['#ffe08a', '#a8700a', '#ffe08a']), 3);
  clipped(c, () => {
    // The shine runs from -80 to 880 and starts anew each time `clock` has grown by 160 less than
    // a thousand over 140, that is by 6. At both ends it lies outside the strip, which spans 120
    // to 680, so the jump back is not seen.
    const left = -80 + ((160 * clock) % 960);
    const shine = ['rgba(255,255,255,0)', 'rgba(255,230,160,.10)', 'rgba(255,255,255,0)'];
    c.fillStyle = withStops(c.createLinearGradient(left, 0, left + 120, 0), shine);
    c.fillRect(left, STRIP.y, 120, STRIP.h);
  });
}

function drawEmptyThrone(c: Context, frame: KingFrame): void {
  const lines = invitationLines(c, frame, INVITATION);
  const titleY = lines.length > 1 ? 276 : 288;
  circle(c, KING_X, Y, 38);
  stroke(c, 'rgba(255,255,255,.3)', 3, 6);
  text(c, frame.title, TEXT_X, titleY, { ...TITLE, cutTo: 410 });
  for (const [index, line] of lines.entries()) text(c, line, TEXT_X, titleY + 28 + 26 * index, INVITATION);
}

function drawKing(c: Context, frame: KingFrame, { viewer, score }: KingEntry): void {
  const { title, showChallenger, swell, clock, format } = frame;
  const cutTo = showChallenger ? KING_ROOM : 640 - TEXT_X;
  const nameY = title ? 316 : 306;
  drawAvatar(c, viewer, 38, { x: KING_X, y: Y, scale: 1 + 0.07 * swell }, true);
  drawCrown(c, 46, { x: 152, y: 258 + 2 * Math.sin(2.2 * clock), rotation: -0.4 });
  text(c, title, TEXT_X, 282, { ...TITLE, cutTo });
  text(c, viewer.name, TEXT_X, nameY, { font: KING_FONT, align: 'left', cutTo });
  drawCoin(c, 240, nameY + 19, 7);
  text(c, format(score), 254, nameY + 25, { font: SCORE_FONT, color: GOLD, align: 'left' });
}

/** What the king's words leave of their room, as far as the challenger's name needs it. */
function spareRoom(c: Context, { title, format }: KingFrame, king: KingEntry, challenger: KingEntry): number {
  const taken = Math.max(
    measure(c, title, TITLE.font),
    measure(c, king.viewer.name, KING_FONT),
    measure(c, format(king.score), SCORE_FONT) + 22,
  );
  const needed = measure(c, challenger.viewer.name, CHALLENGER_FONT) - CHALLENGER_ROOM;
  // King's words 150 wide leave 88; a challenger's name of 130 needs 40 more than its own room and
  // gets them. The inner maximum keeps the upper bound at 0 when the king's name is wider than
  // KING_ROOM.
  return clamp(needed, { min: 0, max: Math.max(0, KING_ROOM - taken) });
}

function drawChallenger(c: Context, frame: KingFrame, challenger: KingEntry | null, king: KingEntry): void {
  const spare = challenger ? spareRoom(c, frame, king, challenger) : 0;
  c.fillStyle = 'rgba(255,255,255,.08)';
  c.fillRect(DIVIDER_X - spare, 270, 2, 64);
  if (!challenger) {
    circle(c, CHALLENGER_X, Y, 26);
    stroke(c, 'rgba(255,255,255,.25)', 3, 5);
    text(c, '?', CHALLENGER_X, 310, { font: '800 22px', color: 'rgba(255,255,255,.4)' });
    return;
  }
  const { ratio, scores } = chase(frame, challenger, king);
  const small = { color: MUTED, align: 'right', squeezeTo: 86 } as const;
  text(c, frame.words.kingNext.toUpperCase(), 578, 290, { ...small, font: '800 12px' });
  text(c, challenger.viewer.name, 578, 312, {
    font: CHALLENGER_FONT,
    align: 'right',
    cutTo: CHALLENGER_ROOM + spare,
  });
  text(c, scores, 578, 332, { ...small, font: '700 13px' });
  drawAvatar(c, challenger.viewer, 26, { x: CHALLENGER_X, y: Y });
  circle(c, CHALLENGER_X, Y, 34);
  stroke(c, 'rgba(255,255,255,.14)', 5);
  // A new path, or the grey ring would be stroked again in colour. The arc runs clockwise from the
  // top: a ratio of 0.5 ends at the bottom.
  c.beginPath();
  c.arc(CHALLENGER_X, Y, 34, -TURN / 4, (ratio - 0.25) * TURN);
  stroke(c, ratio > 0.75 ? '#ff3b6b' : '#ffb347', 5);
}

export function drawRibbon(c: Context, frame: KingFrame): void {
  const { oldKing, swapAge, showChallenger } = frame;
  const isFlipping = oldKing !== null && swapAge < FLIP_S;
  // The old king shows until the strip is at its thinnest, at 0.3 s, and the new one unfolds from
  // there.
  const king = isFlipping && swapAge < FLIP_S / 2 ? oldKing : frame.king;
  // Starts at 1, is 0.71 after 0.15 s and returns to 1 at 0.6 s. The floor of 0.02 keeps the strip
  // from vanishing at the turn.
  const height = isFlipping ? Math.max(0.02, Math.abs(Math.cos((swapAge / FLIP_S) * Math.PI))) : 1;
  c.save();
  // The shift by Y * (1 - height) holds the line Y in place while the rest closes in on it.
  c.transform(1, 0, 0, height, 0, Y * (1 - height));
  drawStrip(c, frame.clock);
  if (king) drawKing(c, frame, king);
  else drawEmptyThrone(c, frame);
  // During the flip the question mark takes the challenger's place; over an empty throne this half
  // is left out.
  if (king && showChallenger) drawChallenger(c, frame, isFlipping ? null : frame.challenger, king);
  c.restore();
}
