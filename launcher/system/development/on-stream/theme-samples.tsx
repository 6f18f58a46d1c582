/*
 * Previews a theme on a scaled stage, next to the picker that changes it, and can play its chime.
 * The state holds a theme id and an optional accent; the theme object is looked up from the id on
 * each render. The plate and the chime both read that object, so they follow the picker together.
 */
import { useState } from 'react';
import { ThemePicker } from '#launcher/features/pickers/theme/theme-picker.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { Card } from '#launcher/kit/card.tsx';
import { pageAudioContext, unlockPageAudio } from '#scenes/common/audio-context.ts';
import { FitStage } from '#scenes/common/fit-stage.tsx';
import { Picture } from '#scenes/common/picture.tsx';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { glowAlpha, hexToRgba } from '#scenes/lucky/colors.ts';
import { LUCKY_GLYPH_PATHS } from '#scenes/lucky/glyphs.ts';
import type { LuckyTheme } from '#scenes/lucky/themes.ts';
import { getLuckyTheme } from '#scenes/lucky/themes.ts';
import { LUCKY_DEFAULT_THEME } from '#shared/lucky/theme-ids.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import styles from './on-stream.module.css';

/**
 * Runs from a click, which matters because browsers hold audio back until the user has acted. The
 * unlock therefore comes before the context is used, and without a context the function stays
 * silent.
 */
function chime({ sound }: LuckyTheme): void {
  unlockPageAudio();
  const audio = pageAudioContext();
  if (!audio) return;
  // An oscillator can be started just once, so each chime builds a new one.
  const tone = new OscillatorNode(audio, { type: sound.tickWave, frequency: sound.chimeRootHz });
  // connect returns the node it was given, which lets the chain run from tone to gain to output.
  // The gain of 0.05 keeps the tone quiet.
  tone.connect(new GainNode(audio, { gain: 0.05 })).connect(audio.destination);
  tone.start();
  // Stop times are on the context's own clock, so the current time has to be added to get a tone
  // of 0.2 seconds.
  tone.stop(audio.currentTime + 0.2);
}

function Plate({ theme, accent }: { theme: LuckyTheme; accent: string }) {
  useFontLinks([webFontHref(webFontSpec(theme.font.display))]);
  // Passed as the picture's fallback. The source names a picture that isn't there, so the emblem
  // is what the plate demonstrates.
  const emblem = (
    <svg viewBox="0 0 100 100" width="100" aria-hidden>
      <path d={LUCKY_GLYPH_PATHS[theme.emblem.glyph]} fill={theme.emblem.ink} />
    </svg>
  );
  // join puts commas between the surface colours, so two stops a and b become
  // linear-gradient(a,b). The glow takes the chosen accent with a strength that comes from the
  // theme.
  const look = {
    borderColor: accent,
    borderRadius: theme.radius,
    background: `linear-gradient(${theme.surface.join()})`,
    boxShadow: `0 0 50px ${hexToRgba(accent, glowAlpha(theme.accentGlow))}`,
    color: theme.text,
    fontFamily: `"${theme.font.display}"`,
  };
  return (
    <div className={styles.plate} style={look}>
      <Picture src="./no-such-picture.png" fallback={emblem} />
      {theme.labelKey}
      <div className={styles.palette}>
        {theme.segmentPalette.map((color) => (
          <span key={color} style={{ background: color }} />
        ))}
      </div>
    </div>
  );
}

export function ThemeSamples() {
  const [id, setId] = useState(LUCKY_DEFAULT_THEME);
  // Null means the theme's own accent, which is filled in where the plate is rendered. The picker
  // gets the null itself and can tell a default from a choice.
  const [accent, setAccent] = useState<string | null>(null);
  const theme = getLuckyTheme(id);
  const action = (
    <Button size="small" onClick={() => chime(theme)}>
      Chime
    </Button>
  );
  return (
    <Card title="Theme" action={action}>
      <ThemePicker theme={id} accent={accent} onThemeChange={setId} onAccentChange={setAccent} />
      <div className={styles.preview}>
        <FitStage width={800} height={500}>
          <Plate theme={theme} accent={accent ?? theme.accent} />
        </FitStage>
      </div>
    </Card>
  );
}
