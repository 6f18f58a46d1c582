import { fitCardLabel, fitCarouselLabel, fitOrbitLabel, fitReelLabel } from '#scenes/lucky/labels/boxes.ts';
import type { LuckyLabelFit } from '#scenes/lucky/labels/fit-label.ts';
import { fitWheelLabel } from '#scenes/lucky/labels/wheel-label.ts';
import type { LuckyDesign } from '#shared/lucky/designs.ts';
import { LUCKY_ORBIT_MAX_ENTRIES } from '#shared/lucky/designs.ts';

/** How a label would show on stream. An entry without a chance counts as a quarter of the wheel. */
export function stageLabelFit(design: LuckyDesign, label: string, fraction = 0.25): LuckyLabelFit {
  switch (design) {
    case 'classic':
      return fitWheelLabel(label, fraction * 360);
    case 'reel':
      return fitReelLabel(label);
    case 'carousel':
      return fitCarouselLabel(label, false);
    case 'orbit':
      return fitOrbitLabel(label, LUCKY_ORBIT_MAX_ENTRIES);
    default:
      return fitCardLabel(label, design);
  }
}
