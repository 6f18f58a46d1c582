/*
 * Lets the streamer choose a theme and, apart from it, an accent colour. Both values belong to the
 * caller: the controls report a change through the callbacks and show it when new props arrive.
 * While the accent is null, the colour field shows the accent of the current theme.
 */
import { Button } from '#launcher/kit/button.tsx';
import { ColorPick } from '#launcher/kit/fields/color-pick.tsx';
import { RadioTiles } from '#launcher/kit/fields/radio-tiles.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { LuckyTheme } from '#scenes/lucky/themes.ts';
import { getLuckyTheme } from '#scenes/lucky/themes.ts';
import type { LuckyThemeId } from '#shared/lucky/theme-ids.ts';
import { LUCKY_THEMES } from '#shared/lucky/theme-ids.ts';
import styles from './theme-picker.module.css';

interface ThemePickerProps {
  theme: LuckyThemeId;
  /** Null: the theme's own. */
  accent: string | null;
  /**
   * Reports the theme alone. Nothing here clears an accent of the streamer's own when the theme
   * changes.
   */
  onThemeChange: (theme: LuckyThemeId) => void;
  /**
   * Reset sends null rather than the theme's present colour, so the accent shown keeps following
   * later theme changes.
   */
  onAccentChange: (accent: string | null) => void;
}

/**
 * Neighbouring bands share a stop, which gives hard edges instead of a blend: surface up to 45%,
 * accent from 45% to 72%, win for the rest.
 */
const bandsOf = ({ surface, accent, win }: LuckyTheme) =>
  `linear-gradient(135deg, ${surface[0]} 45%, ${accent} 45% 72%, ${win} 72%)`;

/** The three themes of wheels and cards, and an accent of the streamer's own. The heading is the page's. */
export function ThemePicker({ theme, accent, onThemeChange, onAccentChange }: ThemePickerProps) {
  const t = useT();
  return (
    <div className={styles.picker}>
      <RadioTiles
        label={t('Theme')}
        className={styles.tiles}
        value={theme}
        onChange={onThemeChange}
        options={LUCKY_THEMES.map(getLuckyTheme).map((tokens) => ({
          value: tokens.id,
          content: (
            <>
              <span className={styles.chip} style={{ background: bandsOf(tokens) }} />
              {t(tokens.labelKey)}
            </>
          ),
        }))}
      />
      <div className={styles.accent}>
        <div>
          <strong>{t('Accent colour')}</strong>
          <small>{accent?.toUpperCase() ?? t('Theme default')}</small>
        </div>
        {accent && (
          <Button look="ghost" size="small" onClick={() => onAccentChange(null)}>
            {t('Reset')}
          </Button>
        )}
        <ColorPick
          label={t('Accent colour')}
          value={accent ?? getLuckyTheme(theme).accent}
          onChange={onAccentChange}
        />
      </div>
    </div>
  );
}
