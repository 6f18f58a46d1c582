/*
 * Shuffles face-down tiles, lifts the picked one, turns it and moves it to the reveal spot while
 * the others turn over and dim. tilesTracks builds one set of tracks for each slot of the grid,
 * and CardsTiles draws the matching elements. Tiles are laid out at their home slots, and every
 * move is an offset from there.
 */
import { LUCKY_TILES_GEOMETRY as TILES } from '#shared/lucky/geometry.ts';
import type { GridSlot, TilesBlock } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyFrame, LuckyTrack } from '../motion/frames.ts';
import { luckyFadeFrames, moveFrames } from '../motion/frames.ts';
import { boxAt } from '../parts/placement.ts';
import { DealtCards, flipFrames, flipTarget } from './card.tsx';
import { luckyPose } from './pile.ts';
import { cardTracks, leaving, offsetBetween, RevealSetting, revealLayout, winnerTracks } from './reveal.tsx';

/**
 * Both the end of the pick and the start of the winner's move to the centre, so the tile doesn't
 * jump in size between them.
 */
const PICKED = { scale: 1.08 };
const PERSPECTIVE_PX = 1200;

/**
 * Used by the tracks and by the setting, so the winner lands where the setting is drawn.
 */
const tileReveal = (play: LuckyPlayMessage) =>
  revealLayout(play, TILES.centerY - 20, { title: 250, plate: 190, aura: 760 });

function shuffleFrames(
  { grid, passes, shuffleStartMs, shufflePassMs, shuffleEasing }: TilesBlock,
  home: GridSlot,
): LuckyFrame[] {
  // Each pass maps a home slot to the slot its tile holds after that pass, not to a step from the
  // last one: if pass[2] is 0, the tile from slot 2 now lies in slot 0. Missing entries send it
  // home.
  const stops = [home, ...passes.map((pass) => grid.slots[pass[home.slot] ?? home.slot] ?? home)];
  // Three passes give four frames, from the start to start + 3 * shufflePassMs. The later moves
  // begin at home, so the last pass has to end there.
  return stops.map((stop, pass) => ({
    at: shuffleStartMs + pass * shufflePassMs,
    transform: luckyPose(offsetBetween(home, stop)),
    easing: shuffleEasing,
  }));
}

function tilesTracks({ play, plan, reducedEffects }: LuckyScript<'tiles'>): LuckyTrack[] {
  const { tiles } = plan;
  const { pickStartMs, pickMs, revealStartMs, revealMs } = tiles;
  return tiles.grid.slots.flatMap((home): LuckyTrack[] => {
    const { slot } = home;
    // Without the shuffle the tiles just stay at home, and the later moves fit unchanged.
    const shuffle = reducedEffects ? [] : shuffleFrames(tiles, home);
    // The others turn during the last nine tenths of the reveal: with 1000 ms, from 100 to 1000.
    if (slot !== tiles.winnerSlot) {
      return [
        ...cardTracks(slot, shuffle, leaving(revealStartMs, revealMs, {}, { scale: 0.94 }, TILES.dimOpacity)),
        [flipTarget(slot), flipFrames(revealStartMs + 0.1 * revealMs, 0.9 * revealMs, PERSPECTIVE_PX)],
      ];
    }
    return [
      ...cardTracks(
        slot,
        [...shuffle, ...moveFrames(pickStartMs, pickMs, luckyPose(), luckyPose(PICKED))],
        null,
      ),
      [flipTarget(slot), flipFrames(tiles.flipStartMs, tiles.flipMs, PERSPECTIVE_PX)],
      [
        '.lucky-tiles__pick-aura',
        [...luckyFadeFrames(pickStartMs, pickMs), ...luckyFadeFrames(revealStartMs, 300, 1, 0)],
      ],
      ...winnerTracks({
        slot,
        startMs: revealStartMs,
        durationMs: revealMs,
        endMs: plan.durationMs,
        from: PICKED,
        to: { ...offsetBetween(home, tileReveal(play).centre), scale: TILES.winnerScale },
        titleDelayMs: 200,
      }),
    ];
  });
}

/** Tiles change places face down; one is picked and turned. */
export function CardsTiles(props: LuckyDesignProps<'tiles'>) {
  const { play, plan, theme } = props;
  const { grid, winnerSlot } = plan.tiles;
  const picked = grid.slots[winnerSlot];
  return (
    <DesignRoot {...props} tracksOf={tilesTracks}>
      <RevealSetting play={play} theme={theme} layout={tileReveal(play)} />
      {picked && <div className="lucky-tiles__pick-aura lucky-glow" style={boxAt(picked, TILES.size)} />}
      <DealtCards play={play} theme={theme} variant="tile" grid={grid} />
    </DesignRoot>
  );
}
