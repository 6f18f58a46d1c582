/*
 * Draws the king large in the middle of a card, with the challenger in a panel below. The frame
 * decides everything: `swapAge` drives the change of king, and once it is infinite the new king
 * rests in his place. The order of calls in drawRoyal() is the stacking order: card, falling old
 * king, new king, challenger. Without a king, only the card and the empty throne are drawn.
 */
import type { KingEntry } from '#shared/stream-overlays/states.ts';
import { bar, drawAvatar, drawCoin, drawCrown } from '../figures.ts';
import { clamp01, easeOutBack, TURN } from '../math.ts';
import type { Placement } from '../shapes.ts';
import { circle, clipped, fill, placed, polygon, roundRect, stroke, withStops } from '../shapes.ts';
import { measure, text } from '../text.ts';
import type { KingFrame } from './frame.ts';
import { chase, GOLD, invitationLines, MUTED } from './frame.ts';

type Context = CanvasRenderingContext2D;

const X = 400;
const AVATAR_Y = 250;
const AVATAR_R = 80;
const CROWN_Y = 138;
const CROWN_W = 104;
const RAYS = 12;
const SCORE_FONT = '800 26px';
const INVITATION = { font: '800 24px', squeezeTo: 400 } as const;
const SCORES = { font: '700 14px', squeezeTo: 118 } as const;

/**
 * The tall card ends at 560 and so holds the challenger's panel, which ends at 532; the short one
 * ends at 470, below the score at 418.
 */
const cardOf = ({ showChallenger }: KingFrame) => ({ x: 175, y: 40, w: 450, h: showChallenger ? 520 : 430 });

function drawCard(c: Context, frame: KingFrame): void {
  const card = cardOf(frame);
  const edge = c.createLinearGradient(card.x, card.y, card.x + card.w, card.y + card.h);
  roundRect(c, card, 28);
  fill(c, 'rgba(10,12,22,.72)');
  stroke(c, withStops(edge, ['#ffe08a', '#b07a18', '#ffe08a']), 3);
  text(c, frame.title, X, 82, { font: '800 18px', color: GOLD, cutTo: 400 });
}

function drawEmptyThrone(c: Context, frame: KingFrame): void {
  circle(c, X, AVATAR_Y, AVATAR_R);
  stroke(c, 'rgba(255,255,255,.25)', 3, 8);
  drawCrown(c, CROWN_W, { x: X, y: CROWN_Y, opacity: 0.35 });
  for (const [index, line] of invitationLines(c, frame, INVITATION).entries())
    text(c, line, X, 390 + 32 * index, INVITATION);
}

function drawKing(c: Context, { clock, swell }: KingFrame, { viewer }: KingEntry, at: Placement): void {
  placed(c, at, () => {
    for (let ray = 0; ray < RAYS; ray++) {
      placed(c, { x: 0, y: 0, rotation: 0.25 * clock + (ray / RAYS) * TURN }, () => {
        polygon(c, [
          [0, 0],
          [-22, -190],
          [22, -190],
        ]);
        fill(c, 'rgba(255,210,90,.10)');
      });
    }
    drawAvatar(c, viewer, AVATAR_R, { x: 0, y: 0, scale: 1 + 0.06 * swell }, true);
  });
}

function drawFallingKing(c: Context, frame: KingFrame, oldKing: KingEntry): void {
  // Squaring `k` makes the fall speed up. At 0.45 s it is 0.5, which puts the old king at 335, 305
  // and half faded; from 0.9 s on he is clear.
  const k = clamp01(frame.swapAge / 0.9);
  const at = { x: X - 260 * k * k, y: AVATAR_Y + 220 * k * k };
  drawKing(c, frame, oldKing, { ...at, opacity: 1 - k, rotation: -1.2 * k, scale: 1 - 0.3 * k });
}

function drawReigningKing(c: Context, frame: KingFrame, king: KingEntry): void {
  const { oldKing, swapAge, clock, format } = frame;
  const opacity = clamp01((swapAge - 0.25) / 0.6);
  // easeOutBack() passes 1 on the way, so the king sinks a little too low and then settles: at
  // 0.55 s the opacity is 0.5 and the lift about -23. Until 0.25 s he waits 260 higher, still
  // clear.
  const lift = 260 * (1 - easeOutBack(opacity));
  // Traced for clipped(), which keeps the rays and the descending king within the card.
  roundRect(c, cardOf(frame), 28);
  clipped(c, () => drawKing(c, frame, king, { x: X, y: AVATAR_Y - lift, opacity }));

  const hop = swapAge / 0.95;
  // A crown taken from an old king hops 90 up and turns once while the kings change beneath it.
  // With no old king, as after a reset, it comes down together with the new one.
  const crown =
    oldKing && hop < 1
      ? { y: CROWN_Y - 90 * Math.sin(hop * Math.PI), rotation: hop * TURN }
      : { y: CROWN_Y + 4 * Math.sin(2.2 * clock) - lift, opacity };
  drawCrown(c, CROWN_W, { x: X, ...crown });

  placed(c, { x: X, y: 0, opacity }, () => {
    const score = format(king.score);
    text(c, king.viewer.name, 0, 375, { font: '800 34px', cutTo: 400 });
    text(c, score, 12, 418, { font: SCORE_FONT, color: GOLD });
    drawCoin(c, -measure(c, score, SCORE_FONT) / 2 - 18, 409, 11);
  });
}

function drawChallenger(c: Context, frame: KingFrame, king: KingEntry): void {
  const { challenger, oldKing, swapAge, words } = frame;
  roundRect(c, { x: 205, y: 452, w: 390, h: 80 }, 16);
  fill(c, 'rgba(255,255,255,.06)');
  if (!challenger || (oldKing && swapAge < 0.6)) {
    text(c, words.kingNoChallenger, X, 498, { font: '600 17px', color: MUTED, squeezeTo: 370 });
    return;
  }
  const { ratio, scores } = chase(frame, challenger, king);
  // Name and scores share the 294 from 278 to 572, less a gap of 10. Scores 100 wide leave 184 for
  // the name; those wider than 118 are squeezed and leave 166.
  const cutTo = 284 - Math.min(measure(c, scores, SCORES.font), SCORES.squeezeTo);
  drawAvatar(c, challenger.viewer, 22, { x: 243, y: 492 });
  text(c, challenger.viewer.name, 278, 485, { font: '700 17px', align: 'left', cutTo });
  text(c, scores, 572, 485, { ...SCORES, color: MUTED, align: 'right' });
  bar(c, { x: 278, y: 500, w: 294, h: 12 }, ratio);
}

export function drawRoyal(c: Context, frame: KingFrame): void {
  const { king, oldKing, showChallenger } = frame;
  drawCard(c, frame);
  if (!king) return drawEmptyThrone(c, frame);
  if (oldKing) drawFallingKing(c, frame, oldKing);
  drawReigningKing(c, frame, king);
  if (showChallenger) drawChallenger(c, frame, king);
}
