/*
 * Lets the user pick a background preset from a row of swatches and switch its motion on or off.
 * The stored style decides which swatch is checked; hovering or focusing another one sends its
 * patch to `onPreview`, and choosing it sends the same patch to `onStyle`. Leaving the whole group
 * ends the preview, since a single radio clears it only on blur or change.
 */
import { useId } from 'react';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { BannerColors } from '#shared/banner/banner-backgrounds.ts';
import { BANNER_BACKGROUND_PRESETS, colorsForBackgroundPreset } from '#shared/banner/banner-backgrounds.ts';
import parts from '../parts.module.css';
import styles from './look.module.css';
import type { PreviewedControls } from './look-controls.ts';
import { previewedRadio } from './look-controls.ts';
import { Block, ReducedMotionNote } from './look-parts.tsx';

/**
 * With no positions given for the outer colours, they sit at 0% and 100%, with `via` halfway.
 */
const gradient = ([from, via, to]: BannerColors) => `linear-gradient(125deg, ${from}, ${via} 50%, ${to})`;

export function BackgroundBlock(look: PreviewedControls) {
  const { style, onStyle, onPreview, disabled } = look;
  const t = useT();
  // A generated name ties the radios into one group that cannot clash with another group on the
  // page.
  const group = useId();
  // Undefined when the stored id is not among the presets; then no swatch is checked and the title
  // has no name beside it.
  const chosen = BANNER_BACKGROUND_PRESETS.find(({ id }) => id === style.backgroundPreset);
  const isClear = chosen?.id === 'transparent';
  // The switch reads off for the transparent preset, but the stored `backgroundMotion` is left
  // alone, so a user who had motion on gets it back with the next coloured preset.
  const isMoving = style.backgroundMotion && !isClear;
  return (
    <Block title={t('Background')} side={chosen && <small>{t(chosen.name)}</small>}>
      <div
        role="radiogroup"
        aria-label={t('Background')}
        className={styles.swatches}
        onPointerLeave={() => onPreview(null)}
      >
        {BANNER_BACKGROUND_PRESETS.map(({ id, name }) => {
          // Id and colours travel in one patch, so a preset is never saved or previewed with
          // another one's colours.
          const patch = { backgroundPreset: id, backgroundColors: colorsForBackgroundPreset(id) };
          return (
            <span
              key={id}
              style={id === 'transparent' ? undefined : { background: gradient(patch.backgroundColors) }}
            >
              <input
                className={parts.radio}
                name={group}
                value={id}
                aria-label={t(name)}
                title={t(name)}
                {...previewedRadio(look, { patch, name }, id === chosen?.id)}
              />
            </span>
          );
        })}
      </div>
      <Switch
        label={t('Gently moving background')}
        tooltip={isClear ? t('A transparent background has nothing to move') : undefined}
        on={isMoving}
        disabled={disabled || isClear}
        onChange={(backgroundMotion) => onStyle({ backgroundMotion })}
      />
      {isMoving && <ReducedMotionNote />}
    </Block>
  );
}
