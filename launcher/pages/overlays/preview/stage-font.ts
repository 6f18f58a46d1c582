import { clamp } from '#shared/limits.ts';
import type { OverlayLook } from '#shared/stream-overlays/look.ts';

const SIZE_FACTOR = { s: 0.75, m: 1, l: 1.3, xl: 1.65 };

/** The overlay's text size on the editor's stage, which grows with the window. */
export const stageFontPx = (size: OverlayLook['size'], windowWidth: number): number =>
  Math.round(clamp(0.0135 * windowWidth, { min: 15, max: 25 }) * SIZE_FACTOR[size]);
