/*
 * The building blocks that the overlays with the class prefix "kvro" share. Root sets the classes
 * and variables on which the style sheet relies, so the other parts belong inside it. Parts that
 * show a viewer also accept none, and then keep their element so that an empty place can still be
 * drawn.
 */
import type { ReactNode } from 'react';
import { cx } from '#shared/cx.ts';
import type { OverlayViewer } from '#shared/stream-overlays/clean.ts';
import type { OverlayLook } from '#shared/stream-overlays/look.ts';
import { formatLikeCount } from '#shared/stream-overlays/words.ts';
import { initialOf } from '#shared/text.ts';
import type { GlyphName } from '../common/glyphs.tsx';
import { KindGlyph } from '../common/glyphs.tsx';
import { Picture } from '../common/picture.tsx';
import type { DisplayOptions } from './look.ts';
import { lookOf } from './look.ts';

const EMPTY = '—';

export type Unit = 'coins' | 'likes';
/**
 * Null and undefined both mean a place that nobody holds yet.
 */
type Who = { viewer: OverlayViewer | null | undefined };

interface RootProps extends DisplayOptions {
  family: 'fa' | 'ld' | 'ls' | 'gs' | 'lv';
  style: OverlayLook & { design: string };
  glass: boolean;
  empty?: boolean;
  children: ReactNode;
}

/**
 * What remains in `options` are the display options, which lookOf reads. The family "ld" with the
 * design "podium" gives the classes "kvro--ld" and "kvro--ld-podium", so rules can address a whole
 * family or one design of it.
 */
export function Root({ family, style, glass, empty, children, ...options }: RootProps) {
  const look = lookOf('kvro', style, options);
  const design = `kvro--${family} kvro--${family}-${style.design}`;
  return (
    <div
      className={cx(look.className, design, glass && 'kvro-glass', empty && 'is-empty')}
      style={look.style}
    >
      {children}
    </div>
  );
}

/**
 * An empty title leaves no element behind, so it takes no room or gap.
 */
export const Title = ({ text }: { text: string }) => (text ? <span className="kvro-tt">{text}</span> : null);

/** Its own direction keeps a name's beginning in sight, and the words around it in order. */
export const Name = ({ viewer }: Who) => (
  <span className="kvro-nm" dir="auto">
    {viewer?.name ?? EMPTY}
  </span>
);

export const TitleOverName = ({ title, viewer }: Who & { title: string }) => (
  <div className="kvro-mn">
    <Title text={title} />
    <Name viewer={viewer} />
  </div>
);

/**
 * Coins get the coin glyph, likes the heart. In the locale "en", 1200 reads 1,200.
 */
export const Value = ({ value, unit, locale }: { value: number; unit: Unit; locale?: string }) => (
  <span className="kvro-val">
    <KindGlyph name={unit === 'coins' ? 'coin' : 'heart'} />
    {formatLikeCount(value, locale)}
  </span>
);

/**
 * The picture falls back to the name's initial. Without a viewer the span stays, but empty.
 */
export const OverlayAvatar = ({ viewer, ring }: Who & { ring?: boolean }) => (
  <span className={cx('kvro-av', ring && 'is-ring')}>
    {viewer && <Picture src={viewer.avatar} fallback={<b>{initialOf(viewer.name)}</b>} />}
  </span>
);

/** A line of avatar and name, and whatever follows them. */
export const ViewerLine = ({ viewer, ring, children }: Who & { ring?: boolean; children?: ReactNode }) => (
  <div className="kvro-who">
    <OverlayAvatar viewer={viewer} ring={ring} />
    <Name viewer={viewer} />
    {children}
  </div>
);

/**
 * A coin stands in for a gift without a picture.
 */
export const GiftPicture = ({ src }: { src: string | null | undefined }) => (
  <span className="kvro-gift">
    <Picture
      src={src}
      fallback={
        <i>
          <KindGlyph name="coin" />
        </i>
      }
    />
  </span>
);

export const IconTile = ({ name }: { name: GlyphName }) => (
  <span className="kvro-ic">
    <KindGlyph name={name} />
  </span>
);
