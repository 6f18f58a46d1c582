/*
 * Draws one radio tile for each layout, with a still thumbnail of the user's own cards in it. Each
 * tile takes the current look and swaps only the layout, and both the thumbnail and the size
 * warning are worked out from that candidate style. The radio carries a patch with nothing but the
 * layout, and a pointer that leaves the group ends the preview.
 */
import { useId } from 'react';
import { BannerStage } from '#launcher/features/banner/banner-stage.tsx';
import { LAYOUT_NAMES } from '#launcher/features/banner/card-framing.ts';
import { SmallPrint } from '#launcher/kit/small-print.tsx';
import { useT } from '#launcher/kit/text.ts';
import { bannerCanvasSize, bannerNeedsCustomSize, bannerPages } from '#shared/banner/banner-sizes.ts';
import type { BannerLayout, BannerStyleV2 } from '#shared/banner/banner-style.ts';
import { BANNER_LAYOUTS } from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { textKey } from '#shared/text-key.ts';
import type { PreviewedControls } from '../look/look-controls.ts';
import { previewedRadio } from '../look/look-controls.ts';
import type { BannerEditorCard } from '../model/editor-cards.ts';
import parts from '../parts.module.css';
import { BneIcon } from '../parts.tsx';
import styles from './layout-picker.module.css';

/**
 * The `Record` type makes a layout without a description a compile error.
 */
const DESCRIPTIONS: Record<BannerLayout, TextKey> = {
  scenes: textKey('A few big gifts at a time'),
  carousel: textKey('One row that keeps scrolling'),
  vertical: textKey('Gifts down both sides, the middle clear'),
};

/** As many of the narrowest cards as fill a carousel that stands still. */
const THUMBNAIL_CARDS = 20;

/**
 * `inert` keeps the thumbnail out of the tab order, and a click on it falls through to the label
 * around it, which picks the radio.
 */
function Thumbnail({ style, cards }: { style: BannerStyleV2; cards: readonly BannerEditorCard[] }) {
  // Only the first page is drawn, and the default covers a result without pages. Cutting the list
  // before paging bounds the work for each tile.
  const [items = []] = bannerPages(cards.slice(0, THUMBNAIL_CARDS), style);
  return (
    <span className={styles.thumbnail} data-layout={style.layout} inert>
      <BannerStage style={{ ...style, backgroundMotion: false, verticalHeight: 520 }} items={items} still />
    </span>
  );
}

export function LayoutPicker({ cards, ...look }: PreviewedControls & { cards: readonly BannerEditorCard[] }) {
  const t = useT();
  // Serves as the heading's id and as the radios' shared `name`, so two pickers in one document
  // would not become one radio group.
  const id = useId();
  return (
    <div className={styles.picker}>
      <p id={id}>
        <BneIcon name="globe" size={14} />
        <span>
          <b>{t('Layout')}</b> · {t('Same for all your games')}
        </span>
      </p>
      <div role="radiogroup" aria-labelledby={id} onPointerLeave={() => look.onPreview(null)}>
        {BANNER_LAYOUTS.map((layout) => {
          const style = { ...look.style, layout };
          const isChosen = layout === look.style.layout;
          // The tooltip, the visible note and the radio's description all hang on this value, and
          // `undefined` removes all three.
          const warning = bannerNeedsCustomSize(style)
            ? t('Needs a custom size: {width} × {height}', bannerCanvasSize(style))
            : undefined;
          return (
            <label key={layout} className={styles.tile} title={warning}>
              <Thumbnail style={style} cards={cards} />
              <b>
                {t(LAYOUT_NAMES[layout])}
                {isChosen && <BneIcon name="check" size={16} />}
              </b>
              <small>{t(DESCRIPTIONS[layout])}</small>
              {warning && (
                <div id={`${id}-size`}>
                  <SmallPrint tone="warn">{warning}</SmallPrint>
                </div>
              )}
              <input
                className={parts.radio}
                name={id}
                value={layout}
                aria-label={t(LAYOUT_NAMES[layout])}
                aria-describedby={warning && `${id}-size`}
                {...previewedRadio(look, { patch: { layout }, name: LAYOUT_NAMES[layout] }, isChosen)}
              />
            </label>
          );
        })}
      </div>
    </div>
  );
}
