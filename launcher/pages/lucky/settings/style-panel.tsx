/*
 * A controlled form for how a lucky widget looks and sounds. It keeps no state of its own: it
 * draws the `style` that it is given and reports a change as a patch holding just the top-level
 * fields that changed. The owner has to merge that patch and pass the result back before the
 * change shows in these props. Hold time and volume are stored in other units than the ones
 * displayed, so both are converted on the way.
 */
import { ThemePicker } from '#launcher/features/pickers/theme/theme-picker.tsx';
import { DesignTiles } from '#launcher/kit/fields/design-tiles.tsx';
import { Field } from '#launcher/kit/fields/field.tsx';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Switch } from '#launcher/kit/fields/switch.tsx';
import { TextInput } from '#launcher/kit/fields/text-input.tsx';
import { useLocale, useT } from '#launcher/kit/text.ts';
import { getLuckyTheme } from '#scenes/lucky/themes.ts';
import { LUCKY_DESIGNS } from '#shared/lucky/designs.ts';
import type { LuckyKind } from '#shared/lucky/live-config.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';
import { LUCKY_STYLE_BOUNDS } from '#shared/lucky/style.ts';
import { DESIGN_LABELS } from './design-labels.ts';
import { LuckyDesignThumb } from './design-thumb.tsx';
import styles from './settings.module.css';

interface Props {
  kind: LuckyKind;
  style: LuckyStyle;
  /**
   * Fields left out of the patch mean "unchanged", so the receiver must merge and not replace.
   */
  onChange: (patch: Partial<LuckyStyle>) => void;
}

/**
 * The least of one decimal keeps whole seconds in line with the rest: 3000 ms reads "3.0s" in
 * English, beside "2.5s" for 2500 ms. The slider moves in steps of 100 ms, which one decimal can
 * show exactly.
 */
const SECONDS = { style: 'unit', unit: 'second', unitDisplay: 'narrow', minimumFractionDigits: 1 } as const;

export function LuckyStylePanel({ kind, style, onChange }: Props) {
  const t = useT();
  const locale = useLocale();
  // Changes to sound spread this whole object first, because the owner merges only the top level
  // of a style. Sending `{ sound: { enabled } }` alone would lose the volume. It is also why
  // switching sound off hides the volume field but keeps its value.
  const { sound } = style;
  // Resolved from the theme's id so that the design previews are drawn in the theme now chosen.
  const theme = getLuckyTheme(style.theme);
  const holdText = (style.holdMs / 1000).toLocaleString(locale, SECONDS);
  // Volume is stored as a fraction and shown as a percent: 0.35 reads 35%, and a slider value of
  // 35 goes back as 0.35. Rounding removes floating-point noise, as in 0.29 * 100, which gives
  // 28.999999999999996.
  const volumeText = t('{value}%', { value: Math.round(sound.volume * 100) });
  return (
    <div className={styles.form}>
      <Field label={t('Design')} hint={t(DESIGN_LABELS[style.design].hint)}>
        <DesignTiles
          label={t('Design')}
          className={styles.designs}
          columns={2}
          tiles={LUCKY_DESIGNS[kind].map((design) => ({
            value: design,
            name: t(DESIGN_LABELS[design].name),
            preview: <LuckyDesignThumb design={design} theme={theme} />,
          }))}
          value={style.design}
          onChange={(design) => onChange({ design })}
        />
      </Field>
      <Field label={t('Theme')}>
        <ThemePicker
          theme={style.theme}
          accent={style.accent}
          onThemeChange={(id) => onChange({ theme: id })}
          onAccentChange={(accent) => onChange({ accent })}
        />
      </Field>
      <Field label={t('Title on stream')}>
        <TextInput
          value={style.title}
          placeholder={t('No title')}
          maxLength={LUCKY_STYLE_BOUNDS.titleMaxLength}
          autoComplete="off"
          onChange={(title) => onChange({ title })}
        />
      </Field>
      <Switch
        label={t('Show who triggered')}
        detail={t("The viewer's name under the result.")}
        on={style.showAttribution}
        onChange={(showAttribution) => onChange({ showAttribution })}
      />
      <Switch
        label={t('Show chances on stream')}
        detail={t('A small percent on every slice, tile or card.')}
        on={style.showOdds}
        onChange={(showOdds) => onChange({ showOdds })}
      />
      <Field label={t('Result hold time')}>
        <Range
          {...LUCKY_STYLE_BOUNDS.holdMs}
          step={100}
          value={style.holdMs}
          valueText={holdText}
          onChange={(holdMs) => onChange({ holdMs })}
        >
          {holdText}
        </Range>
      </Field>
      <Switch
        label={t('Sound')}
        detail={t('Soft ticks and a chime, made in the browser source.')}
        on={sound.enabled}
        onChange={(enabled) => onChange({ sound: { ...sound, enabled } })}
      />
      {sound.enabled && (
        <Field label={t('Volume')}>
          <Range
            value={Math.round(sound.volume * 100)}
            valueText={volumeText}
            onChange={(percent) => onChange({ sound: { ...sound, volume: percent / 100 } })}
          >
            {volumeText}
          </Range>
        </Field>
      )}
    </div>
  );
}
