/*
 * Shows the banner scaled into the measured canvas, with the game's art behind it, the bar below,
 * and on top either a tag for the selected card or a notice that the banner is off. `fitStage`
 * turns the canvas size into boxes for stage and bar. `useSelectedCard` gives the card's place in
 * unscaled stage pixels, which are scaled and shifted here for the tag. Selection and the on/off
 * state belong to the parent, which hears of clicks through callbacks.
 */
import type { CSSProperties, ReactNode } from 'react';
import { useState } from 'react';
import { BannerStage } from '#launcher/features/banner/banner-stage.tsx';
import { Button } from '#launcher/kit/button.tsx';
import { useT } from '#launcher/kit/text.ts';
import type { FiredCards } from '#scenes/banner/card-effects.ts';
import { Picture } from '#scenes/common/picture.tsx';
import { useBoxSize } from '#scenes/common/use-box-size.ts';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';
import { bannerCanvasSize } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { textKey } from '#shared/text-key.ts';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import { BneIcon } from '../parts.tsx';
import { fitStage } from './place-stage.ts';
import styles from './preview-canvas.module.css';
import { cardIdAt, useSelectedCard } from './stage-cards.ts';

const EMPTY_LABEL = textKey('Your gift events show here');

interface Props {
  style: BannerStyleV2;
  items: readonly BannerEditorCard[];
  fired: FiredCards;
  paused: boolean;
  selected: BannerEditorCard | undefined;
  onSelect: (id: string) => void;
  /** The stage's box, which the page holds to find a card on it. */
  stage: HTMLElement | null;
  /**
   * Hands the element to the page, which passes it back as `stage`. On the first render `stage` is
   * therefore still null, and no card has a place yet.
   */
  stageRef: (stage: HTMLElement | null) => void;
  backdropUrl: string | null | undefined;
  gameName: string;
  gameEnabled: boolean;
  onTurnOn: () => void;
  readOnly: boolean;
  /** The bar below the stage. */
  children: ReactNode;
}

/** The banner as viewers see it, scaled into the room that is left. */
export function PreviewCanvas(props: Props) {
  const { style, items, fired, paused, selected, gameEnabled, readOnly } = props;
  const t = useT();
  const reducedMotion = useReducedMotion();
  // State instead of a ref object, so that mounting the section renders again and the element gets
  // measured.
  const [canvas, setCanvas] = useState<HTMLElement | null>(null);
  const box = useBoxSize(canvas);
  // A stage of 1200 × 1000 in a canvas of 632 × 890 has room for 600 × 800, so the scale is 0.5.
  // The stage becomes 600 × 500 at top 166, and the bar starts at 166 + 500 + 12 = 678.
  const { scale, stage, bar } = fitStage(box, bannerCanvasSize(style));
  // Null when nothing is selected or the card isn't on the page in view, and then there is no tag.
  // The stage stands still during a selection, so the card doesn't scroll away from its tag.
  const place = useSelectedCard(props.stage, selected?.id);
  // The art is drawn only where the banner lets it through.
  const isSeeThrough = style.backgroundPreset === 'transparent' || style.layout === 'vertical';

  return (
    <section ref={setCanvas} className={styles.canvas} aria-label={t('Banner preview: what viewers see')}>
      {isSeeThrough && <Picture src={props.backdropUrl} fallback={null} className={styles.art} />}
      {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the list of cards is the keyboard's way. */}
      <div
        ref={props.stageRef}
        className={styles.stage}
        style={{ ...stage, '--scale': scale } as CSSProperties}
        data-off={!gameEnabled || undefined}
        data-clickable={!readOnly || undefined}
        data-has-selection={selected ? true : undefined}
        onClick={({ target }) => {
          // A click on any part of a card finds the card around it. A click between cards finds no
          // id and changes nothing.
          const id = cardIdAt(target);
          if (id && !readOnly) props.onSelect(id);
        }}
      >
        <BannerStage
          {...{ style, items, fired }}
          still={paused || reducedMotion || Boolean(selected)}
          emptyLabel={EMPTY_LABEL}
        />
      </div>
      {selected && place && gameEnabled && (
        <SelectionTag
          card={selected}
          x={stage.left + place.x * scale}
          top={stage.top + place.top * scale}
          bottom={stage.top + place.bottom * scale}
          canvasWidth={box.width}
        />
      )}
      {!gameEnabled && (
        <div className={styles.off} style={{ top: stage.top + stage.height / 2 }}>
          <BneIcon name="eyeoff" />
          <span className="ellipsis">
            {t('Banner hidden while you play {game}', { game: props.gameName })}
          </span>
          <Button look="primary" size="small" disabled={readOnly} onClick={props.onTurnOn}>
            {t('Turn on')}
          </Button>
        </div>
      )}
      <div className={styles.bar} style={bar}>
        {props.children}
      </div>
    </section>
  );
}

interface TagProps {
  card: BannerEditorCard;
  /** The card's middle and its two edges on the canvas. */
  x: number;
  top: number;
  bottom: number;
  canvasWidth: number;
}

const TAG_GAP = 14;
/** The gap, the tag and a margin. */
const TAG_ROOM = TAG_GAP + 30 + 6;

/** Above the card, or below one that is too near to the canvas's top. Never outside the canvas. */
function SelectionTag({ card, x, top, bottom, canvasWidth }: TagProps) {
  // The room needed is 14 + 30 + 6 = 50. A card with its top at 60 gets the tag above, ending at
  // 46, and one with its top at 40 gets it 14 below its bottom edge.
  const isAbove = top >= TAG_ROOM;
  // The percentages refer to the tag's own size: -50% centres it on the card, and the clamp keeps
  // it 6 pixels from either side of the canvas.
  return (
    <div
      className={styles.tag}
      style={{
        top: isAbove ? top - TAG_GAP : bottom + TAG_GAP,
        translate: `clamp(6px, ${x}px - 50%, ${canvasWidth - 6}px - 100%) ${isAbove ? '-100%' : '0'}`,
      }}
      aria-hidden
    >
      <Picture src={card.giftIconUrl} fallback={null} />
      <span className="ellipsis">{`${card.triggerLabel} → ${card.eventLabel}`}</span>
    </div>
  );
}
