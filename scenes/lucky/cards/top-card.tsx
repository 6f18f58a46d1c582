/*
 * Cuts a pile of six cards, slides the top one forward and turns it over as the winner. Index 0 is
 * the top card throughout: it has the highest layer, the only face and the only flip, while the
 * other five show just their backs. All cards are laid out at one centre, and topCardTracks moves
 * them by offsets from it.
 */
import { LUCKY_CARD_GEOMETRY } from '#shared/lucky/geometry.ts';
import { sequence } from '#shared/lucky/plan/math.ts';
import type { LuckyDesignProps, LuckyScript } from '../design-props.ts';
import { DesignRoot } from '../design-root.tsx';
import type { LuckyTrack } from '../motion/frames.ts';
import { luckyRevealFrames, moveFrames } from '../motion/frames.ts';
import { luckyPlateTopAbove } from '../parts/placement.ts';
import { Card, flipFrames, flipTarget, WinnerFlipCard } from './card.tsx';
import { CardBack } from './card-back.tsx';
import { luckyCutFrames, luckyPilePoses, luckyPose } from './pile.ts';
import { auraTracks, cardTracks, leaving, RevealSetting } from './reveal.tsx';

const CENTRE = { x: LUCKY_CARD_GEOMETRY.stageCenterX, y: 470 };
const PILE_CARDS = 6;
const PILE_REST = { y: 34, scale: 0.92 };
/**
 * The pose in which the winner is shown; the flip starts and ends in it.
 */
const PRESENT = luckyPose({ y: -8 });
const LIFT = luckyPose({ y: -16, scale: 1.05 });

function topCardTracks({ plan }: LuckyScript<'topcard'>): LuckyTrack[] {
  const { topcard: block } = plan;
  const { slideStartMs, flipStartMs, flipMs } = block;
  const pile = luckyPilePoses(PILE_CARDS, plan.seed, PILE_REST).flatMap((rest, index) => {
    const cut = luckyCutFrames(rest, index, PILE_CARDS, block);
    if (index > 0) {
      // Relative to the card's own place in the pile, so the pile keeps its shape as it sinks: a
      // scale of 0.92 becomes about 0.865. The exit lasts from the slide's start to the flip's, so
      // the top card turns alone.
      const sunk = { ...rest, y: rest.y + 70, scale: rest.scale * 0.94 };
      return cardTracks(index, cut, leaving(slideStartMs, flipStartMs - slideStartMs, rest, sunk));
    }
    // The card rises during the first half of the flip and comes down during the second: with 600
    // ms it is highest at 300, in the middle of the turn. Each move starts in the pose where the
    // one before ended.
    const way = [
      ...cut,
      ...moveFrames(slideStartMs, block.slideMs, luckyPose(rest), PRESENT, block.slideEasing),
      ...moveFrames(flipStartMs, flipMs / 2, PRESENT, LIFT),
      ...moveFrames(flipStartMs + flipMs / 2, flipMs / 2, LIFT, PRESENT),
    ];
    return cardTracks(index, way, null);
  });
  return [
    ...pile,
    [flipTarget(0), flipFrames(flipStartMs, flipMs)],
    ...auraTracks(block.auraStartMs, block.auraMs, plan.durationMs),
    ['.lucky-title, .lucky-plate', luckyRevealFrames(block.nameplateStartMs, block.nameplateMs)],
  ];
}

/** A pile is cut, and its top card turns over. */
export function CardsTopCard(props: LuckyDesignProps<'topcard'>) {
  const { play, theme } = props;
  const layout = { centre: CENTRE, titleTop: 156, plateTop: luckyPlateTopAbove(play, 720), auraSize: 800 };
  return (
    <DesignRoot {...props} tracksOf={topCardTracks}>
      <RevealSetting play={play} theme={theme} layout={layout} />
      {sequence(PILE_CARDS, (index) => (
        <Card key={index} name={index} at={CENTRE} variant="topcard" layer={PILE_CARDS - index}>
          {index === 0 ? (
            <WinnerFlipCard play={play} theme={theme} variant="topcard" />
          ) : (
            <CardBack theme={theme} />
          )}
        </Card>
      ))}
    </DesignRoot>
  );
}
