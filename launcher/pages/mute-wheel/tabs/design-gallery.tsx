/*
 * Draws the design picker of the mute wheel: a two-column set of tiles, each picturing the
 * streamer's own wheel in one design. One config feeds every tile, and a tile swaps in its own
 * design before the style reaches the stage. The pictures come from a deferred copy of the config,
 * while the selected tile and the note follow the live one. A pick goes out through editWheel as a
 * patch holding only the design, and the change is seen here when a new config comes in as a prop.
 */
import { memo, useDeferredValue, useMemo } from 'react';
import { DesignTiles } from '#launcher/kit/fields/design-tiles.tsx';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { muteWheelFontHrefs } from '#scenes/mute-wheel/look.ts';
import { stillFrame } from '#scenes/mute-wheel/still-frame.ts';
import { FROZEN_AT } from '#scenes/mute-wheel/use-stage-view.ts';
import type { MuteWheelConfig } from '#shared/mute-wheel/config.ts';
import type { MuteWheelDesign } from '#shared/mute-wheel/style.ts';
import { MUTE_WHEEL_DESIGNS } from '#shared/mute-wheel/style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import { editWheel } from '../draft.ts';
import { WheelStage } from '../preview/wheel-stage.tsx';
import styles from './design-tab.module.css';
import { Section } from './parts.tsx';

/**
 * The Record type demands an entry for every design, so adding one to MuteWheelDesign without
 * words here fails to compile. These are keys, and t turns them into text during render.
 */
const DESIGN_WORDS: Record<MuteWheelDesign, { name: TextKey; note: TextKey }> = {
  'classic-wheel': {
    name: textKey('Classic wheel'),
    note: textKey('The Verer Edive look: a foil-rimmed wheel lands on the pointer.'),
  },
  'time-reel': {
    name: textKey('Time reel'),
    note: textKey('Time tiles slide under the markers and stop on one.'),
  },
  'time-stack': { name: textKey('Time stack'), note: textKey('Rows of times roll up to the selector.') },
  orbit: { name: textKey('Orbit'), note: textKey('A ring hops round the times and settles on one.') },
  'card-pick': {
    name: textKey('Card pick'),
    note: textKey('Cards shuffle, then one lifts and flips to show the time.'),
  },
  'mystery-tiles': {
    name: textKey('Mystery tiles'),
    note: textKey('A glow hops over face-down tiles, then one flips.'),
  },
  'card-fan': { name: textKey('Card fan'), note: textKey('A hand of cards: one is drawn and flipped.') },
  'prime-time': {
    name: textKey('Prime time'),
    note: textKey('A game-show wheel with bulbs, a ticking flapper and a big reveal.'),
  },
  'sticker-bomb': {
    name: textKey('Sticker bomb'),
    note: textKey('Cartoon stickers slide past and a stamp lands on the result.'),
  },
  'mini-pill': { name: textKey('Mini pill'), note: textKey('One small pill with a ticker. Least space.') },
};

/**
 * While the deferred config lags behind, its reference stays the same, so memo skips these stages
 * during the urgent render. Passing the live config would redraw them on every edit.
 */
const Thumbnail = memo(({ config, design }: { config: MuteWheelConfig; design: MuteWheelDesign }) => {
  const frame = useMemo(() => stillFrame(config), [config]);
  // Only the design is replaced. Colours, texts and scale remain the streamer's, and the frame
  // above doesn't depend on the design prop.
  const style = { ...config.style, design };
  useFontLinks(muteWheelFontHrefs(style));
  return (
    <div className={styles.thumbnail}>
      <WheelStage style={style} frame={frame} receivedAt={FROZEN_AT} />
    </div>
  );
});

export function DesignGallery({ config }: { config: MuteWheelConfig }) {
  const t = useT();
  // Ten stages mustn't hold up typing or a slider.
  const pictured = useDeferredValue(config);
  // Read from the live config, not the deferred one, so the selection and the note change at once
  // even if the pictures come later.
  const chosen = config.style.design;
  return (
    <Section title={t('Design')} note={t(DESIGN_WORDS[chosen].note)}>
      <DesignTiles
        label={t('Design')}
        columns={2}
        tiles={MUTE_WHEEL_DESIGNS.map((design) => ({
          value: design,
          name: t(DESIGN_WORDS[design].name),
          preview: <Thumbnail config={pictured} design={design} />,
        }))}
        value={chosen}
        onChange={(design) => editWheel({ style: { design } })}
      />
      <SmallPrint>{t('After a spin lands, only the time box stays on stream.')}</SmallPrint>
    </Section>
  );
}
