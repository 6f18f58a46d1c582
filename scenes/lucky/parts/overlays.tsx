/*
 * Draws the texts laid over a design: who caused the play, who is next, the title and the winner's
 * plate. Each sits in an `Anchor` held by its top or bottom edge. The texts and the bottom
 * positions are derived from the play message by the helpers in `play-texts.ts` and
 * `placement.ts`, and a line without text is left out.
 */
import './overlays.css';
import type { ReactNode } from 'react';
import { sanitizeLuckyHttpsUrl } from '#shared/lucky/addresses.ts';
import { LUCKY_BY_BOX, LUCKY_PLATE_BOX as PLATE } from '#shared/lucky/geometry.ts';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { initialOf } from '#shared/text.ts';
import { Picture } from '../../common/picture.tsx';
import type { LuckyGlyph } from '../glyphs.ts';
import { fitLuckyLabel } from '../labels/fit-label.ts';
import { getLuckyTheme } from '../themes.ts';
import { LuckyGlyphIcon } from './emblem.tsx';
import { FittedLabel } from './fitted-label.tsx';
import { luckyBottomStack, winnerPlateLabel } from './placement.ts';
import { attributionText, luckyPlateTitle, luckyWinnerItem, shownOdds } from './play-texts.ts';

interface Placed {
  play: LuckyPlayMessage;
  /**
   * `ResultPlate` looks for the `top` key itself, whatever its value, to decide which way it
   * grows; pass one edge, not both.
   */
  place: { top: number } | { bottom: number };
}

const Anchor = ({ place, children }: Pick<Placed, 'place'> & { children: ReactNode }) => (
  <div className="lucky-anchor" style={place}>
    {children}
  </div>
);

function Attribution({ play, place }: Placed) {
  const text = attributionText(play);
  if (!text) return null;
  const { avatar, padY, border } = LUCKY_BY_BOX;
  // A nickname that is missing or all blanks leaves no initial, and then there is no fallback for
  // the avatar.
  const nickname = play.attribution?.nickname.trim();
  // Shared by the picture and the initial that replaces it, so both take up the same square. The
  // text's line height is that `avatar` size too.
  const face = { className: 'lucky-by__avatar', style: { width: avatar, height: avatar } };
  return (
    <Anchor place={place}>
      <div
        className="lucky-by lucky-framed"
        style={{ paddingBlock: padY, paddingLeft: padY, borderWidth: border }}
      >
        <Picture
          src={sanitizeLuckyHttpsUrl(play.attribution?.avatarUrl)}
          {...face}
          fallback={nickname && <span {...face}>{initialOf(nickname)}</span>}
        />
        <span className="lucky-by__text lucky-line" style={{ lineHeight: `${avatar}px` }}>
          {text}
        </span>
        <Picture
          src={sanitizeLuckyHttpsUrl(play.attribution?.giftImageUrl)}
          className="lucky-by__gift"
          fallback={null}
        />
      </div>
    </Anchor>
  );
}

/** Who caused the play, and who is next. Both stand at the bottom, unless `byTop` moves the first. */
export function ViewerLines({ play, byTop }: { play: LuckyPlayMessage; byTop?: number }) {
  // `byTop` is compared with undefined, so 0 is a valid position. The next viewer's line stays at
  // `nextBottom` even when the first line has moved to the top.
  const { byBottom, nextBottom } = luckyBottomStack(play);
  return (
    <>
      <Attribution play={play} place={byTop === undefined ? { bottom: byBottom } : { top: byTop }} />
      {play.strings.upNext && (
        <Anchor place={{ bottom: nextBottom }}>
          <div className="lucky-next lucky-line">{play.strings.upNext}</div>
        </Anchor>
      )}
    </>
  );
}

/**
 * Without a `minPx`, the smallest size is `LUCKY_MIN_TEXT_PX`.
 */
const TITLE_BOX = { widthPx: 980, maxLines: 1, maxPx: 60 };

export function TitleLine({ play, place }: Placed) {
  const title = luckyPlateTitle(play);
  if (!title) return null;
  // Takes just the font size from the fit and renders the title itself, not the fit's `text`,
  // which may have been shortened. The font must be the theme's display font, since the estimated
  // widths depend on it.
  const { fontPx } = fitLuckyLabel(title, TITLE_BOX, getLuckyTheme(play.theme).font.display);
  return (
    <Anchor place={place}>
      <div className="lucky-title lucky-line" style={{ fontSize: fontPx }}>
        {title}
      </div>
    </Anchor>
  );
}

/**
 * The font size here is for the title; the winner's label sets its own through `FittedLabel`.
 */
const PLATE_STYLE = {
  minWidth: PLATE.minWidth,
  maxWidth: PLATE.maxWidth,
  padding: `${PLATE.padTop}px ${PLATE.padX}px ${PLATE.padBottom}px`,
  borderWidth: PLATE.border,
  fontSize: PLATE.titlePx,
};

interface ResultPlateProps extends Placed {
  glyph: LuckyGlyph;
  withTitle?: boolean;
  withOdds?: boolean;
}

/** Names the winner. It grows away from the edge by which it is placed. */
export function ResultPlate({ play, place, glyph, withTitle, withOdds }: ResultPlateProps) {
  const winner = luckyWinnerItem(play);
  // Stays falsy when `withTitle` is unset or the play has no title, and the kicker is then not
  // rendered at all. The odds below work the same way.
  const title = withTitle && luckyPlateTitle(play);
  const odds = withOdds && shownOdds(play, winner);
  return (
    <Anchor place={place}>
      <div
        className="lucky-plate lucky-framed"
        data-grow={'top' in place ? 'down' : 'up'}
        style={PLATE_STYLE}
      >
        <LuckyGlyphIcon
          glyph={glyph}
          size={22}
          className="lucky-plate__ornament lucky-plate__ornament--start"
        />
        <LuckyGlyphIcon
          glyph={glyph}
          size={22}
          className="lucky-plate__ornament lucky-plate__ornament--end"
        />
        {title && <span className="lucky-kicker lucky-line">{title}</span>}
        <FittedLabel fit={winnerPlateLabel(play)} />
        {odds && <span className="lucky-plate__odds lucky-odds lucky-odds--win">{odds}</span>}
      </div>
    </Anchor>
  );
}
