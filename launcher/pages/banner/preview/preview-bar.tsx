/*
 * Draws the bar of the preview: a label with the source size, the layout's player in the middle,
 * and a hint. It keeps no state, so label, size and hint follow the props of the current render.
 */
import type { ReactNode } from 'react';
import { useT } from '#launcher/kit/text.ts';
import { bannerNeedsCustomSize, bannerSourceSize } from '#shared/banner/banner-sizes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import type { TextKey } from '#shared/text-key.ts';
import { BneIcon } from '../parts.tsx';
import styles from './preview-bar.module.css';

function SizeChip({ style }: { style: BannerStyleV2 }) {
  const t = useT();
  const size = bannerSourceSize(style);
  // Decides the tooltip, the extra caption and the `data-custom` attribute together. `||
  // undefined` leaves the attribute out, where `false` would be written as the text "false" and
  // still match a selector for its presence.
  const isCustom = bannerNeedsCustomSize(style);
  const hint = isCustom
    ? t(
        "Vertical needs a custom size. Set the OBS Browser source, or the LIVE Studio Link source's custom resolution, to {width} × {height}.",
        size,
      )
    : t('LIVE Studio uses this size by default. OBS asks you to enter it.');
  return (
    <span className={styles.size} data-custom={isCustom || undefined} title={hint}>
      <BneIcon name="portrait" size={14} />
      {`${size.width} × ${size.height}`}
      {isCustom && <small className="ellipsis">{t('Custom size')}</small>}
    </span>
  );
}

interface Props {
  style: BannerStyleV2;
  /**
   * A text key, which is translated here, whereas `selectedName` is put into the label as it
   * stands.
   */
  previewName: TextKey | undefined;
  selectedName: string | undefined;
  hasCards: boolean;
  /** The layout's player. */
  children: ReactNode;
}

/** Says what the stage shows, and what a click will do. */
export function PreviewBar({ style, previewName, selectedName, hasCards, children }: Props) {
  const t = useT();
  // The order is the priority: a hovered choice wins over a selected card, and the general wording
  // comes last. Label and hint are returned as a pair so that they can't disagree.
  function wording(): [label: string, hint: string] {
    if (previewName) return [t('Previewing {name}', { name: t(previewName) }), t('Click to use it')];
    if (selectedName) return [t('Editing {name}', { name: selectedName }), t('Click another card to switch')];
    return [
      t('What viewers see'),
      hasCards ? t('Click a card to edit it') : t('Add a gift event to fill it'),
    ];
  }
  const [label, hint] = wording();
  return (
    <div className={styles.bar} data-previewing={previewName ? true : undefined}>
      <div className={styles.start}>
        <b className="ellipsis" title={label}>
          {label}
        </b>
        <SizeChip style={style} />
      </div>
      <div className={styles.player}>{children}</div>
      <p className={styles.hint}>
        <BneIcon name={hasCards || previewName ? 'click' : 'info'} size={14} />
        <span className="ellipsis">{hint}</span>
      </p>
    </div>
  );
}
