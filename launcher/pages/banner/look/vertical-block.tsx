/*
 * Draws the settings that matter for the vertical layout only: the banner's height, colours for
 * each side, and how one page gives way to the next. Each part reads the style and sends patches
 * to `onStyle`, so what is shown follows from the stored style alone. Two choices unfold further
 * controls: separate colours bring up four pickers, and a page change other than off brings up its
 * speed.
 */
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { useNumberFormat } from '#launcher/kit/format.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { bannerCanvasSize, bannerNeedsCustomSize } from '#shared/banner/banner-sizes.ts';
import type { BannerTransition, BannerTransitionSpeed } from '#shared/banner/banner-style.ts';
import {
  BANNER_PAGE_TRANSITION_SPEEDS,
  BANNER_PAGE_TRANSITIONS,
  pageTransitionMs,
} from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import styles from './look.module.css';
import type { LookControls } from './look-controls.ts';
import { Block, ReducedMotionNote } from './look-parts.tsx';

/**
 * The values are canvas heights in pixels, and the control marks the one that equals the current
 * canvas height.
 */
const HEIGHTS = [
  { value: 520, name: textKey('Sides') },
  { value: 960, name: textKey('Tall') },
  { value: 1920, name: textKey('Full screen') },
];
/**
 * Typed by the transition itself, so a new one does not compile without a name. The order on
 * screen comes from `BANNER_PAGE_TRANSITIONS`, not from here.
 */
const TRANSITION_NAMES: Record<BannerTransition, TextKey> = {
  none: textKey('Off'),
  fade: textKey('Fade'),
  slide: textKey('Slide'),
  rise: textKey('Fade up'),
};
const SPEED_NAMES: Record<BannerTransitionSpeed, TextKey> = {
  quick: textKey('Quick'),
  smooth: textKey('Smooth'),
  slow: textKey('Slow'),
};
/** While a side's field is null, the shared colour holds. */
const SIDE_COLORS = [
  { field: 'verticalLeftTextColor', shared: 'textColor', name: textKey('Left text') },
  { field: 'verticalRightTextColor', shared: 'textColor', name: textKey('Right text') },
  { field: 'verticalLeftOutlineColor', shared: 'textOutlineColor', name: textKey('Left outline') },
  { field: 'verticalRightOutlineColor', shared: 'textOutlineColor', name: textKey('Right outline') },
] as const;

/**
 * There is no stored flag for "each side"; the mode is read from the four side fields.
 */
function SideColors({ style, onStyle, disabled }: LookControls) {
  const t = useT();
  // One field that is set is enough. If only the left text has a colour, the control reads "Each
  // side" and all four pickers show.
  const isEachSide = SIDE_COLORS.some(({ field }) => style[field] !== null);
  // Going to "each" copies the shared colours into the side fields: with white text and a black
  // outline, both text fields become white and both outline fields black, so the colours stay as
  // they were until a picker is used. Going to "both" writes null to all four, which drops the
  // side colours for good; choosing "each" again starts from the shared ones. The four fields go
  // in one patch, so the mode never rests on a half-made change.
  const setSides = (sides: 'both' | 'each') =>
    onStyle(
      Object.fromEntries(
        SIDE_COLORS.map(({ field, shared }) => [field, sides === 'each' ? style[shared] : null]),
      ),
    );
  // A side that is still null shows the shared colour in its picker. Picking a colour there fills
  // that one field and leaves the others following the shared colour.
  return (
    <>
      <div className={styles.choice}>
        <span>{t('Colors')}</span>
        <Segmented
          label={t('Side colors')}
          size="small"
          options={[
            { value: 'both', label: t('Both sides') },
            { value: 'each', label: t('Each side') },
          ]}
          value={isEachSide ? 'each' : 'both'}
          disabled={disabled}
          onChange={setSides}
        />
      </div>
      {isEachSide && (
        <div className={styles.pair}>
          {SIDE_COLORS.map(({ field, shared, name }) => (
            <ColorPick
              key={field}
              label={t(name)}
              text={t(name)}
              value={style[field] ?? style[shared]}
              disabled={disabled}
              onChange={(color) => onStyle({ [field]: color })}
            />
          ))}
        </div>
      )}
    </>
  );
}

/**
 * Turning the change off patches `verticalTransition` alone, so the chosen speed is kept and is
 * there again when a transition is picked.
 */
function PageChange({ style, onStyle, disabled }: LookControls) {
  const t = useT();
  // Used for the hint on each speed, where milliseconds are turned into seconds in the user's
  // number format: 450 would read 0.45.
  const format = useNumberFormat();
  return (
    <>
      <div className={styles.choice} title={t('When there is more than one page')}>
        <span>{t('Page change')}</span>
        <Segmented
          label={t('Page change')}
          size="small"
          options={BANNER_PAGE_TRANSITIONS.map((value) => ({ value, label: t(TRANSITION_NAMES[value]) }))}
          value={style.verticalTransition}
          disabled={disabled}
          onChange={(verticalTransition) => onStyle({ verticalTransition })}
        />
      </div>
      {style.verticalTransition !== 'none' && (
        <>
          <div className={styles.choice}>
            <span>{t('Speed')}</span>
            <Segmented
              label={t('Page change speed')}
              size="small"
              options={BANNER_PAGE_TRANSITION_SPEEDS.map((value) => ({
                value,
                label: t(SPEED_NAMES[value]),
                title: t('{seconds} s', { seconds: format(pageTransitionMs(value) / 1000) }),
              }))}
              value={style.verticalTransitionSpeed}
              disabled={disabled}
              onChange={(verticalTransitionSpeed) => onStyle({ verticalTransitionSpeed })}
            />
          </div>
          <ReducedMotionNote />
        </>
      )}
    </>
  );
}

/**
 * Takes the plain controls without `onPreview`, so a change made here goes straight to `onStyle`
 * with no preview on hover.
 */
export function VerticalBlock(look: LookControls) {
  const { style, onStyle, disabled } = look;
  const t = useT();
  // Taken from the canvas size rather than from `style.verticalHeight`, so the marked choice and
  // the size named in the warning are the same number. If it equals none of the three heights, no
  // option has a matching value.
  const { height } = bannerCanvasSize(style);
  return (
    <Block title={t('Vertical')}>
      <Segmented
        label={t('Banner height')}
        size="small"
        options={HEIGHTS.map(({ value, name }) => ({ value, label: t(name) }))}
        value={height}
        disabled={disabled}
        onChange={(verticalHeight) => onStyle({ verticalHeight })}
      />
      {bannerNeedsCustomSize(style) && (
        <SmallPrint tone="warn">
          {t('Uses its own size: set your OBS or LIVE Studio source to 1080 × {height}.', { height })}
        </SmallPrint>
      )}
      <SideColors {...look} />
      <PageChange {...look} />
    </Block>
  );
}
