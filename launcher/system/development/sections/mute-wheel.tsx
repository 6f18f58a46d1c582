/*
 * Draws every mute wheel design side by side from one still frame, so the tiles differ in design
 * alone. The controls choose the theme, the background, the moment and whether the spin is shown.
 * Each render derives the styles and the frame from these states, and no clock runs here.
 */
import { useState } from 'react';
import { Range } from '#launcher/kit/fields/range.tsx';
import { Segmented } from '#launcher/kit/fields/segmented.tsx';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { muteWheelFontHrefs } from '#scenes/mute-wheel/look.ts';
import { MuteWheelStage } from '#scenes/mute-wheel/stage.tsx';
import { stillFrame } from '#scenes/mute-wheel/still-frame.ts';
import { FROZEN_AT } from '#scenes/mute-wheel/use-stage-view.ts';
import { DEFAULT_MUTE_WHEEL_CONFIG as CONFIG } from '#shared/mute-wheel/config.ts';
import { MUTE_WHEEL_DESIGNS, MUTE_WHEEL_THEMES } from '#shared/mute-wheel/style.ts';
import styles from '../overlays/overlays.module.css';

/**
 * The type parameter keeps the literal values, so a setter for `'spin' | 'timer'` can be passed as
 * `onChange` without a cast.
 */
const optionsOf = <Value extends string>(values: readonly Value[]) =>
  values.map((value) => ({ value, label: value }));

/** Every design of the mute wheel at any moment of a spin, and its countdown. */
export default function MuteWheel() {
  const [ground, setGround] = useState<'dark' | 'bright'>('dark');
  const [layer, setLayer] = useState<'spin' | 'timer'>('spin');
  const [theme, setTheme] = useState(CONFIG.style.theme);
  const [percent, setPercent] = useState(60);
  // `design` and `theme` come after the spread and thus win over the defaults; the rest of the
  // style stays as configured.
  const looks = MUTE_WHEEL_DESIGNS.map((design) => ({ ...CONFIG.style, design, theme }));
  // The fonts of all designs are requested together, since all of them are on the page at once.
  useFontLinks(looks.flatMap(muteWheelFontHrefs));
  // The slider runs from 0 to 100 and the frame takes a fraction: 60 becomes 0.6.
  const spinning = stillFrame(CONFIG, percent / 100);
  // The timer view is the same frame with its spin removed, so both layers show the same moment.
  const frame = layer === 'spin' ? spinning : { ...spinning, spin: null };
  return (
    <div className={styles.page}>
      <div className={styles.controls}>
        <Segmented
          size="small"
          label="ground"
          options={optionsOf(['dark', 'bright'] as const)}
          value={ground}
          onChange={setGround}
        />
        <Segmented
          size="small"
          label="layer"
          options={optionsOf(['spin', 'timer'] as const)}
          value={layer}
          onChange={setLayer}
        />
        <Segmented
          size="small"
          label="theme"
          options={optionsOf(MUTE_WHEEL_THEMES)}
          value={theme}
          onChange={setTheme}
        />
        <Range label="time" min={0} max={100} value={percent} onChange={setPercent} />
      </div>
      <div className={styles.tiles}>
        {looks.map((style) => (
          <figure key={style.design}>
            <div className={styles.stage} data-ground={ground}>
              <MuteWheelStage style={style} frame={frame} receivedAt={FROZEN_AT} mode="preview" />
            </div>
            <figcaption>{style.design}</figcaption>
          </figure>
        ))}
      </div>
    </div>
  );
}
