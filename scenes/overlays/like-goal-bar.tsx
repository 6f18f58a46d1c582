/*
 * Draws one goal bar: the words, the progress and a celebration. LikeGoalBar turns the state into
 * a fill share, a text and two detail strings, then hands them as Parts to the entry of DESIGNS
 * that the style names, which only arranges them. Progress leaves by two ways: as CSS variables on
 * the root element, and as the number `fill` for the arcade blocks. The celebration comes from
 * useCelebration, which answers "none" whenever nothing plays.
 */
import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { LikeGoalState, LikeGoalStyle } from '#shared/stream-overlays/goal.ts';
import { likeGoalFill, likeGoalLeft, likeGoalPercent } from '#shared/stream-overlays/goal-ladder.ts';
import { GOAL_TO_GO } from '#shared/stream-overlays/on-stream-text.ts';
import { formatLikeCount, formatPercent, renderLikeGoalWords } from '#shared/stream-overlays/words.ts';
import type { GlyphName } from '../common/glyphs.tsx';
import { KindGlyph } from '../common/glyphs.tsx';
import { useT } from '../common/text.ts';
import type { DisplayOptions } from './look.ts';
import { lineEm, lookOf } from './look.ts';
import { useCelebration } from './use-celebration.ts';

export interface LikeGoalBarProps extends DisplayOptions {
  style: LikeGoalStyle;
  state: LikeGoalState;
  /** Each new value but 0 starts one celebration. */
  celebrateKey?: number;
  /** "mini" fills a design tile; "notext" a list's thumbnail, without words. */
  variant?: 'full' | 'mini' | 'notext';
  /** In place of the style's. */
  template?: string;
  icon?: GlyphName;
}

/** Of display fonts and of the design "arcade", as in the style sheet. */
const SPACING_EM = 0.02;
/**
 * Added to the measured width of the words when a text background wraps them in their own box.
 */
const WORDS_BOX_PADDING_EM = 0.8;

const WIDTH_SCALE = { normal: 1, wide: 1.35, xwide: 1.75, fit: 1 };
const ARCADE_BLOCKS = Array.from({ length: 12 }, (_, index) => index + 1);
/**
 * The steps 37 and 53 scatter the pieces without chance, so each render gives the same picture.
 * Pieces 0, 1 and 2 stand at 11%, 48% and 85% and start after 0, 640 and 560 ms. No two of the 18
 * share a `left`, which is why it can serve as their key.
 */
const CONFETTI = Array.from({ length: 18 }, (_, index) => ({
  left: `${(index * 37 + 11) % 100}%`,
  animationDelay: `${((index * 53) % 9) * 80}ms`,
}));

interface Parts {
  words: ReactNode;
  icon: ReactNode;
  fill: number;
  /** Absent in tiles and thumbnails. */
  details?: { percent: string; toGo: string };
}

/**
 * Takes no props, so one element serves several designs; the progress reaches it only through the
 * variables on the root.
 */
const FILL = <div className="kvrlg-fl" />;
const TRACK = <div className="kvrlg-tr">{FILL}</div>;

const wordsOverTrack = ({ words, details }: Parts) => (
  <>
    <div className="kvrlg-top">
      {words}
      {details && <span className="kvrlg-pc">{details.percent}</span>}
    </div>
    {TRACK}
  </>
);

/**
 * The Record type demands an entry for each design, so a new one does not compile until it is
 * drawn here.
 */
const DESIGNS: Record<LikeGoalStyle['design'], (parts: Parts) => ReactNode> = {
  text: ({ words }) => words,
  line: wordsOverTrack,
  pill: ({ words }) => (
    <>
      {FILL}
      {words}
    </>
  ),
  card: ({ words, icon, details }) => (
    <>
      <div className="kvrlg-top">
        <span className="kvrlg-hc">{icon}</span>
        {words}
      </div>
      {TRACK}
      {details && (
        <div className="kvrlg-ft">
          <span>{details.toGo}</span>
          <span>{details.percent}</span>
        </div>
      )}
    </>
  ),
  // Rounds to whole blocks: a fill of 0.25 lights 3 of 12, the first lights from 1/24 on, and all
  // are lit from 23/24, a little before the goal.
  arcade: ({ words, fill }) => (
    <>
      {words}
      <div className="kvrlg-tr">
        {ARCADE_BLOCKS.map((block) => (
          <i key={block} className={cx(block <= Math.round(fill * ARCADE_BLOCKS.length) && 'is-on')} />
        ))}
      </div>
    </>
  ),
  glow: (parts) => (
    <>
      <span className="kvrlg-orb">{parts.icon}</span>
      <div className="kvrlg-mn">{wordsOverTrack(parts)}</div>
    </>
  ),
};

export function LikeGoalBar(props: LikeGoalBarProps) {
  const {
    style,
    state,
    locale,
    celebrateKey = 0,
    variant = 'full',
    template = style.template,
    icon = 'heart',
  } = props;
  const t = useT();
  const celebration = useCelebration(celebrateKey, style.celebrate);
  const look = lookOf('kvrlg', style, props);
  const isFull = variant === 'full';
  const fill = likeGoalFill(state);
  const text = renderLikeGoalWords(template, state, locale);
  // The design "text" has no track and "fit" follows its content, so neither needs the width of
  // the words.
  const hasWidth = style.design !== 'text' && style.width !== 'fit';
  const wordsEm = lineEm(text, style, SPACING_EM) + (style.textBg === 'none' ? 0 : WORDS_BOX_PADDING_EM);
  const details = {
    percent: formatPercent(likeGoalPercent(state), locale),
    toGo: t(GOAL_TO_GO, { left: formatLikeCount(likeGoalLeft(state), locale) }),
  };
  // Glow and bounce play through a class on the root; confetti needs elements of its own and is
  // added below.
  const className = cx(
    look.className,
    `kvrlg--${style.design}`,
    !isFull && 'is-mini',
    variant === 'notext' && 'is-notext',
    isFull && style.width === 'fit' && 'is-w-fit',
    style.outline !== 'normal' && `is-o-${style.outline}`,
    style.textBg !== 'none' && `is-bg-${style.textBg}`,
    (celebration === 'glow' || celebration === 'bounce') && `is-celebrate-${celebration}`,
  );
  // A fill of 0.25 gives "25.0%" and "0.2500". React leaves out a variable that is undefined.
  const variables = {
    '--kvrlg-p': `${(fill * 100).toFixed(1)}%`,
    '--kvrlg-pn': fill.toFixed(4),
    '--kvrlg-oc': style.outlineColor,
    '--kvrlg-wx': WIDTH_SCALE[style.width],
    '--kvrlg-em': isFull && hasWidth ? wordsEm : undefined,
  };
  // The confetti's key makes React build new elements for each celebration, so one that starts
  // during another begins from its first frame.
  return (
    <div className={className} style={{ ...look.style, ...variables }}>
      {DESIGNS[style.design]({
        words: (
          <span className="kvrlg-t">
            {style.textBg === 'none' ? text : <span className="kvrlg-tb">{text}</span>}
          </span>
        ),
        icon: <KindGlyph name={icon} />,
        fill,
        details: isFull ? details : undefined,
      })}
      {celebration === 'confetti' && (
        <div key={celebrateKey} className="kvrlg-confetti" aria-hidden="true">
          {CONFETTI.map((piece) => (
            <i key={piece.left} style={piece} />
          ))}
        </div>
      )}
    </div>
  );
}
