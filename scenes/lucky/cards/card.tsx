/*
 * Builds the cards that the lucky designs place and animate. Card is the positioned outer box,
 * which moves and fades; inside it a flip element may turn between face and back. Animations find
 * both by selector, through the data attribute that Card writes and cardTarget reads. The faces of
 * a deck share one layout, so their texts are set alike.
 */
import './cards.css';
import type { ReactNode } from 'react';
import type { CardGrid } from '#shared/lucky/plan/types.ts';
import type { LuckyPlayItem } from '#shared/lucky/play-message.ts';
import type { LuckyDesignProps } from '../design-props.ts';
import type { FaceVariant } from '../labels/boxes.ts';
import { FACE_GEOMETRY } from '../labels/boxes.ts';
import type { LuckyFrame } from '../motion/frames.ts';
import { moveFrames } from '../motion/frames.ts';
import { CardFace } from '../parts/card-face.tsx';
import type { FaceLayout } from '../parts/face-layout.ts';
import { luckyFacesLayout } from '../parts/face-layout.ts';
import type { Point } from '../parts/placement.ts';
import { boxAt } from '../parts/placement.ts';
import { luckyWinnerItem } from '../parts/play-texts.ts';
import type { LuckyTheme } from '../themes.ts';
import { CardBack } from './card-back.tsx';

/** A card's slot; "winner" is the copy that takes over at the reveal, above all the others. */
type CardName = number | 'winner';

/**
 * Must match the `data-card` attribute that Card writes, or the tracks for that card find nothing.
 */
export const cardTarget = (name: CardName): string => `[data-card="${name}"]`;
/**
 * Matches the winner's copy only where it holds a FlipCard, as WinnerFlipCard does. DealtCards
 * gives that copy a bare face, with nothing to turn.
 */
export const flipTarget = (name: CardName): string => `${cardTarget(name)} .lucky-flip`;

interface CardProps {
  name: CardName;
  at: Point;
  variant: FaceVariant;
  /** Higher ones lie on top. */
  layer?: number;
  children: ReactNode;
}

/**
 * The place and size are fixed here. Poses are transforms on top of them, so a pose of 0, 0 leaves
 * the card at its slot.
 */
export function Card({ name, at, variant, layer, children }: CardProps) {
  const { width, height } = FACE_GEOMETRY[variant];
  return (
    <div className="lucky-card" data-card={name} style={{ ...boxAt(at, width, height), zIndex: layer }}>
      {children}
    </div>
  );
}

/**
 * Both sides are always in the document, and the turn of their parent decides which one is seen.
 * Only the tile variant has a square back.
 */
const FlipCard = ({
  item,
  layout,
  theme,
}: {
  item: LuckyPlayItem;
  layout: FaceLayout;
  theme: LuckyTheme;
}) => (
  <div className="lucky-flip">
    <div className="lucky-flip__side">
      <CardFace item={item} layout={layout} glyph={theme.emblem.glyph} />
    </div>
    <div className="lucky-flip__side lucky-flip__side--back">
      <CardBack theme={theme} square={layout.variant === 'tile'} />
    </div>
  </div>
);

/** Turns a card face up. */
export function flipFrames(startMs: number, durationMs: number, perspectivePx = 1400): LuckyFrame[] {
  // Both frames use the same list of functions, so the browser blends the angle itself, from 180
  // to 0. The perspective is part of the transform, so the parent needs none.
  const turned = (degrees: number) => `perspective(${perspectivePx}px) rotateY(${degrees}deg)`;
  return moveFrames(startMs, durationMs, turned(180), turned(0));
}

type Deck = Pick<LuckyDesignProps, 'play' | 'theme'> & { variant: FaceVariant };

/**
 * Pass every item that will be shown together: the layout is worked out for the whole set and not
 * card by card.
 */
const deckLayout = (items: readonly LuckyPlayItem[], { play, theme, variant }: Deck): FaceLayout =>
  luckyFacesLayout(items, { variant, showOdds: play.style.showOdds, font: theme.font.display });

/** The only face of a design whose other cards stay face down. */
export function WinnerFlipCard({ play, theme, variant }: Deck) {
  // Without a winner's item nothing is drawn.
  const item = luckyWinnerItem(play);
  return item && <FlipCard item={item} theme={theme} layout={deckLayout([item], { play, theme, variant })} />;
}

/** Every item on its slot, the first on top, and the winner's copy. */
export function DealtCards({ play, theme, variant, grid }: Deck & { grid: CardGrid }) {
  // Cut to the grid first, so that items without a slot have no influence on the layout.
  const items = play.items.slice(0, grid.count);
  const layout = deckLayout(items, { play, theme, variant });
  // A slot beyond the last item stays empty. Layers fall with the slot number: of 12 cards, slot 0
  // gets 12 and slot 11 gets 1. The winner's copy uses the same place and layout as its card, so
  // one can replace the other without a jump, and it exists only if the winner is among the items
  // shown.
  return grid.slots.flatMap((at) => {
    const item = items[at.slot];
    if (!item) return [];
    return [
      <Card key={at.slot} name={at.slot} at={at} variant={variant} layer={grid.count - at.slot}>
        <FlipCard item={item} layout={layout} theme={theme} />
      </Card>,
      item.id === play.winnerId && (
        <Card key="winner" name="winner" at={at} variant={variant}>
          <CardFace item={item} layout={layout} glyph={theme.emblem.glyph} />
        </Card>
      ),
    ];
  });
}
