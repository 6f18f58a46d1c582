import type { ComponentProps } from 'react';
import type { StylePatch } from '#launcher/data/banner-writes.ts';
import type { BannerStyleV2 } from '#shared/banner/banner-style.ts';
import type { StylePreview } from '../model/use-preview.ts';

/** What every control of the look is given. */
export interface LookControls {
  style: BannerStyleV2;
  onStyle: (patch: StylePatch) => void;
  disabled: boolean;
}

export interface PreviewedControls extends LookControls {
  onPreview: (preview: StylePreview | null) => void;
}

/** A radio whose choice shows on the canvas while it is hovered or focused. Its group ends the hover. */
export function previewedRadio(
  { onStyle, onPreview, disabled }: PreviewedControls,
  choice: StylePreview,
  isChosen: boolean,
): ComponentProps<'input'> {
  const preview = () => onPreview(isChosen ? null : choice);
  return {
    type: 'radio',
    checked: isChosen,
    disabled: disabled && !isChosen,
    onPointerEnter: preview,
    onFocus: preview,
    onBlur: () => onPreview(null),
    onChange() {
      onPreview(null);
      onStyle(choice.patch);
    },
  };
}
