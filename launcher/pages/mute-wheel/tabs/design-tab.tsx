/*
 * Lays out the styling side of the editor: the design gallery, then colours or a theme, then size,
 * and last the words that viewers read. The current design decides which controls appear, so
 * picking another tile in the gallery changes the sections below it. No draft is held here: values
 * are read from the config prop, and each control sends a patch of just its own field through
 * editWheel.
 */
import type { ReactNode } from 'react';
import { ThemePicker } from '#launcher/features/pickers/theme/theme-picker.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { Select } from '#launcher/kit/fields/select.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useT } from '#launcher/kit/text.ts';
import { muteWheelFontStack } from '#scenes/mute-wheel/look.ts';
import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_LIMITS as LIMITS } from '#shared/mute-wheel/limits.ts';
import { isMuteWheelLuckyDesign, MUTE_WHEEL_FONTS } from '#shared/mute-wheel/style.ts';
import { textKey } from '#shared/text-key.ts';
import type { StylePatch } from '../draft.ts';
import { editWheel } from '../draft.ts';
import { PillColors, SegmentPalettes } from './colors.tsx';
import { DesignGallery } from './design-gallery.tsx';
import styles from './design-tab.module.css';
import { PercentField, Section } from './parts.tsx';

/**
 * The first item of each pair is a key of style.text, used both to read the value and to build the
 * patch. Typing in the second row sends { style: { text: { demuteTitle: '...' } } }. The const
 * assertion keeps the keys as literal types, without which style.text[word] wouldn't type-check.
 */
const WORDS = [
  ['muteTitle', textKey('Mute wheel title')],
  ['demuteTitle', textKey('Demute wheel title')],
  ['mutedLabel', textKey('Next to the timer')],
  ['unmutedLabel', textKey('When the mute ends')],
  ['nothingLabel', textKey('A 0 second segment')],
] as const;

/**
 * Font names serve as both value and label and aren't translated. The list doesn't depend on
 * props, so it is built once, outside the component.
 */
const FONT_OPTIONS = MUTE_WHEEL_FONTS.map((font) => ({ value: font, label: font }));

/**
 * Wraps a style patch for editWheel. It is also handed to the colour editors as onEdit, so they
 * send style fields without the outer style key.
 */
const edit = (style: StylePatch) => editWheel({ style });

/** A field with its label beside it. */
const FieldRow = (field: { label: string; children: ReactNode }) => (
  <div className={styles.row}>
    <Field {...field} />
  </div>
);

export function MwDesignTab({ config }: { config: MuteWheelConfig }) {
  const t = useT();
  const { style } = config;
  // The font, its sample line and the corners are offered for the pill alone, while the size
  // slider stays for every design.
  const isPill = style.design === 'mini-pill';
  // Both editors take the same style and onEdit props, so one element below serves either. The
  // name needs its capital letter, as JSX would read a lowercase one as an HTML tag. The choice
  // only matters when the design isn't a lucky one, since those get the theme picker instead.
  const Colors = isPill ? PillColors : SegmentPalettes;
  return (
    <>
      <DesignGallery config={config} />
      {isMuteWheelLuckyDesign(style.design) ? (
        <Section title={t('Theme')} note={t('The same themes as your Vizar widgets.')}>
          <ThemePicker
            theme={style.theme}
            accent={style.themeAccent}
            onThemeChange={(theme) => edit({ theme })}
            onAccentChange={(themeAccent) => edit({ themeAccent })}
          />
        </Section>
      ) : (
        <Section title={t('Colours')} note={t("Match your stream's theme.")}>
          <Colors style={style} onEdit={edit} />
        </Section>
      )}
      <Section title={t('Text and size')}>
        {isPill && (
          <>
            <FieldRow label={t('Font')}>
              <Select
                align="right"
                options={FONT_OPTIONS}
                value={style.font}
                onChange={(font) => edit({ font })}
              />
            </FieldRow>
            <p className={styles.sample} style={{ fontFamily: muteWheelFontStack(style.font) }}>
              {style.text.mutedLabel} 1:30
            </p>
          </>
        )}
        <PercentField
          label={t('Size')}
          limit={LIMITS.scale}
          value={style.scale}
          onChange={(scale) => edit({ scale })}
        />
        {isPill && (
          <FieldRow label={t('Corners')}>
            <Segmented
              label={t('Corners')}
              size="small"
              options={[
                { value: 'soft', label: t('Rounded') },
                { value: 'sharp', label: t('Square') },
              ]}
              value={style.corners}
              onChange={(corners) => edit({ corners })}
            />
          </FieldRow>
        )}
      </Section>
      <Section title={t('Words on stream')} note={t('Shown to viewers exactly as you write them.')}>
        <div className={styles.words}>
          {WORDS.map(([word, label]) => (
            <FieldRow key={word} label={t(label)}>
              <TextInput
                maxLength={LIMITS.text}
                value={style.text[word]}
                onChange={(text) => edit({ text: { [word]: text } })}
              />
            </FieldRow>
          ))}
        </div>
        <Switch
          label={t('Show who spun it')}
          detail={t("The viewer's name under the title.")}
          on={style.showViewer}
          onChange={(showViewer) => edit({ showViewer })}
        />
      </Section>
    </>
  );
}
