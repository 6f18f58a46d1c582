/*
 * Draws one card of a play: a glyph in each corner, the entry's art, its label and optionally its
 * odds. The sizes come from a `FaceLayout` computed beforehand for all the faces, and the label is
 * fitted here into what the art and odds leave of the card.
 */
import { sanitizeLuckyImageUrl } from '#shared/lucky/addresses.ts';
import type { LuckyPlayItem } from '#shared/lucky/play-message.ts';
import { Picture } from '../../common/picture.tsx';
import type { LuckyGlyph } from '../glyphs.ts';
import { FACE_GEOMETRY } from '../labels/boxes.ts';
import { LuckyGlyphIcon, LuckyMedallion } from './emblem.tsx';
import type { FaceLayout } from './face-layout.ts';
import { luckyFaceLabelFor } from './face-layout.ts';
import { FittedLabel } from './fitted-label.tsx';

const PIP_PX = { spotlight: 18, topcard: 22, tile: 14, reel: 14 };
const PIP_CORNERS = ['tl', 'tr', 'bl', 'br'];

interface Entry {
  item: LuckyPlayItem;
  glyph: LuckyGlyph;
}

/**
 * The window belongs to the picture alone; the medallion that replaces it is drawn at the same
 * `size`, so the caption below doesn't move.
 */
export const FaceArt = ({ item, glyph, size }: Entry & { size: number }) => (
  <Picture
    src={sanitizeLuckyImageUrl(item.imageUrl)}
    className="lucky-face__art"
    frame={(picture) => (
      <span className="lucky-face__window lucky-framed" style={{ width: size, height: size }}>
        {picture}
      </span>
    )}
    fallback={<LuckyMedallion label={item.label} glyph={glyph} size={size} />}
  />
);

/** Fills its positioned parent. */
export function CardFace({ item, glyph, layout }: Entry & { layout: FaceLayout }) {
  // `captionPx` is the height of the tallest caption in the deck and serves as a minimum, so a
  // one-line label takes as much room as a three-line one. A `focalPx` of 0 drops the art.
  const { variant, showOdds, focalPx, captionPx } = layout;
  // The same padding and border that `roomAboveOdds` subtracts when it works out the label's room,
  // so the two must stay in step.
  const { padX, padY, border } = FACE_GEOMETRY[variant];
  return (
    <div
      className="lucky-face lucky-framed lucky-sheen"
      data-variant={variant}
      style={{ padding: `${padY}px ${padX}px`, borderWidth: border }}
    >
      {PIP_CORNERS.map((corner) => (
        <LuckyGlyphIcon
          key={corner}
          glyph={glyph}
          size={PIP_PX[variant]}
          className={`lucky-face__pip lucky-face__pip--${corner}`}
        />
      ))}
      <div className="lucky-face__body">
        {focalPx > 0 && <FaceArt item={item} glyph={glyph} size={focalPx} />}
        <div className="lucky-face__caption" style={{ minHeight: captionPx }}>
          <FittedLabel fit={luckyFaceLabelFor(item, layout)} />
        </div>
      </div>
      {showOdds && item.oddsLabel && <span className="lucky-face__odds lucky-odds">{item.oddsLabel}</span>}
    </div>
  );
}
