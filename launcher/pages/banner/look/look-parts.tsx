/*
 * Holds the pieces that the blocks of the look share: a titled frame, a note about reduced motion,
 * and the controls for font, text colour and outline colour. The text controls keep no state; each
 * choice goes out as a patch for one field.
 */
import type { ReactNode } from 'react';
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { BANNER_FONTS } from '#shared/banner/banner-style.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import styles from './look.module.css';
import type { LookControls } from './look-controls.ts';

export const Block = ({
  title,
  side,
  children,
}: {
  /**
   * Already translated by the caller, as the frame prints it as it is.
   */
  title: string;
  side?: ReactNode;
  children: ReactNode;
}) => (
  <div className={styles.block}>
    <div className={styles.title}>
      <h3>{title}</h3>
      {side}
    </div>
    {children}
  </div>
);

/** Stands beside a setting that moves, where the preview won't show it. */
export function ReducedMotionNote() {
  // Gives `false`, which React draws as nothing, unless the system asks for reduced motion, so
  // callers need no check of their own for that.
  const t = useT();
  return (
    useReducedMotion() && (
      <SmallPrint>{t('Your computer is set to reduce motion, so this preview stays still.')}</SmallPrint>
    )
  );
}

/**
 * `JSON.stringify` puts the name in quotes, so one with spaces or digits is still valid CSS: `My
 * Font 2` becomes `"My Font 2", Impact, "Arial Black", sans-serif`. The later names apply when the
 * font is not available.
 */
const fontStack = (font: string) => `${JSON.stringify(font)}, Impact, "Arial Black", sans-serif`;

export function TextControls({
  style: { fontFamily, textColor, textOutlineColor },
  onStyle,
  disabled,
}: LookControls) {
  const t = useT();
  // Asks for every listed font, not just the chosen one, because each option in the list is drawn
  // in its own face.
  useFontLinks(BANNER_FONTS.map((font) => webFontHref(webFontSpec(font))));
  // A saved font that is no longer listed is put first; otherwise the select would have a value
  // with no option to match.
  const fonts = BANNER_FONTS.includes(fontFamily) ? BANNER_FONTS : [fontFamily, ...BANNER_FONTS];
  return (
    <>
      <Select
        label={t('Font')}
        options={fonts.map((font) => ({ value: font, label: font, fontFamily: fontStack(font) }))}
        value={fontFamily}
        disabled={disabled}
        onChange={(font) => onStyle({ fontFamily: font })}
      />
      <div className={styles.pair}>
        <ColorPick
          label={t('Text color')}
          text={t('Text color')}
          value={textColor}
          disabled={disabled}
          onChange={(color) => onStyle({ textColor: color })}
        />
        <ColorPick
          label={t('Outline')}
          text={t('Outline')}
          value={textOutlineColor}
          disabled={disabled}
          onChange={(color) => onStyle({ textOutlineColor: color })}
        />
      </div>
    </>
  );
}
