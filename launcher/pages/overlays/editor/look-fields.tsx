/*
 * Draws the font, size and colour controls of an overlay's look. The look is held by the caller:
 * each control calls `onChange` with just the field that it sets. Picked colours pass through
 * `OverlayColorPick` first, so they enter a patch in upper case.
 */
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { useT } from '#launcher/kit/text.ts';
import { STREAM_OVERLAY_FONTS } from '#shared/stream-overlays/fonts.ts';
import type { OverlayColors, OverlayLook } from '#shared/stream-overlays/look.ts';
import { OVERLAY_PALETTE_IDS, OVERLAY_PALETTES, OVERLAY_SIZES } from '#shared/stream-overlays/look.ts';
import { PALETTE_NAMES } from '../choices.ts';
import { OvlIcon } from '../icons.tsx';
import styles from './fields.module.css';
import { LabelWith } from './fields.tsx';

interface Props {
  look: OverlayLook;
  colorsHint: string;
  /**
   * Gets only what changed, so the receiver has to merge it over the look. `customColors` is one
   * field and comes as a whole pair.
   */
  onChange: (patch: Partial<OverlayLook>) => void;
}

/**
 * Made once, outside the component, because the labels are the ids in upper case and need no
 * translation.
 */
const SIZES = OVERLAY_SIZES.map((size) => ({ value: size, label: size.toUpperCase() }));

/**
 * The order of the pair counts: '#FF0000' and '#0000FF' give a gradient that runs from red at the
 * top left to blue at the bottom right.
 */
const gradient = ([from, to]: OverlayColors) => ({ background: `linear-gradient(135deg, ${from}, ${to})` });

/** The service stores colours in upper case, and drafts are compared with what it stores. */
export const OverlayColorPick = ({ onChange, ...pick }: Parameters<typeof ColorPick>[0]) => (
  <ColorPick {...pick} onChange={(color) => onChange(color.toUpperCase())} />
);

export function LookFields({ look, colorsHint, onChange }: Props) {
  const t = useT();
  // Taken apart so that each picker can send its new colour together with the other's current one.
  // With '#111111' and '#222222', picking '#abcdef' as the start sends '#ABCDEF' and '#222222'.
  const [start, end] = look.customColors;
  // Decides whether the last button shows a plus sign or the pair as a swatch, and whether the two
  // pickers are there. The buttons send only `palette`, so the custom pair outlasts a change to a
  // preset and back.
  const isCustom = look.palette === 'custom';
  // In upper case before it is compared, so that '#ffffff' is called white too. Other colours are
  // shown as their code.
  const textColor = look.textColor.toUpperCase();
  // Font labels are shown as they come. Only the one with the key `system` is put into words that
  // can be translated, which is why the list is made where `t` is at hand.
  const fonts = STREAM_OVERLAY_FONTS.map(({ key, label }) => ({
    value: key,
    label: key === 'system' ? t('System default') : label,
  }));

  return (
    <>
      <div className={styles.pair}>
        <Field label={t('Font')}>
          <Select options={fonts} value={look.font} onChange={(font) => onChange({ font })} />
        </Field>
        <Field label={t('Size')}>
          <Segmented
            label={t('Size')}
            options={SIZES}
            value={look.size}
            onChange={(size) => onChange({ size })}
          />
        </Field>
      </div>
      <Field label={<LabelWith label={t('Colours')}>{colorsHint}</LabelWith>}>
        <div className={styles.colors}>
          {OVERLAY_PALETTE_IDS.map((palette) => (
            <button
              key={palette}
              type="button"
              className={styles.swatch}
              style={gradient(OVERLAY_PALETTES[palette])}
              aria-label={t(PALETTE_NAMES[palette])}
              title={t(PALETTE_NAMES[palette])}
              aria-pressed={look.palette === palette}
              onClick={() => onChange({ palette })}
            />
          ))}
          <button
            type="button"
            className={styles.swatch}
            style={isCustom ? gradient(look.customColors) : undefined}
            aria-label={t('Your own colours')}
            title={t('Pick any colour')}
            aria-pressed={isCustom}
            onClick={() => onChange({ palette: 'custom' })}
          >
            {!isCustom && <OvlIcon name="plus" size={14} />}
          </button>
          {isCustom && (
            <>
              <OverlayColorPick
                compact
                label={t('Start colour')}
                value={start}
                onChange={(color) => onChange({ customColors: [color, end] })}
              />
              <OverlayColorPick
                compact
                label={t('End colour')}
                value={end}
                onChange={(color) => onChange({ customColors: [start, color] })}
              />
            </>
          )}
          <span className={styles.textColor}>
            <OverlayColorPick
              label={t('Text colour')}
              text={textColor === '#FFFFFF' ? t('White') : textColor}
              value={textColor}
              onChange={(color) => onChange({ textColor: color })}
            />
          </span>
        </div>
      </Field>
    </>
  );
}
