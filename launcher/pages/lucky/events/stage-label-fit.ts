/*
 * Picks the label-fitting function that belongs to the chosen design and runs it with the theme's
 * display font.
 */
import { fitCardLabel, fitCarouselLabel, fitOrbitLabel, fitReelLabel } from '#scenes/lucky/labels/boxes.ts';
import type { LuckyLabelFit } from '#scenes/lucky/labels/fit-label.ts';
import { fitWheelLabel } from '#scenes/lucky/labels/wheel-label.ts';
import { getLuckyTheme } from '#scenes/lucky/themes.ts';
import { LUCKY_ORBIT_MAX_ENTRIES } from '#shared/lucky/designs.ts';
import type { LuckyStyle } from '#shared/lucky/style.ts';

/** How a label would show on stream. An entry without a chance counts as a quarter of the wheel. */
export function stageLabelFit(
  { design, theme }: Pick<LuckyStyle, 'design' | 'theme'>,
  label: string,
  fraction = 0.25,
): LuckyLabelFit {
  const font = getLuckyTheme(theme).font.display;
  switch (design) {
    case 'classic':
      // Only this design uses `fraction`, turned into degrees: the default 0.25 gives a 90° slice.
      return fitWheelLabel(label, fraction * 360, font);
    case 'reel':
      return fitReelLabel(label, font);
    case 'carousel':
      return fitCarouselLabel(label, false, font);
    case 'orbit':
      // Fits for a full orbit, whatever number of entries the profile has now.
      return fitOrbitLabel(label, LUCKY_ORBIT_MAX_ENTRIES, font);
    default:
      // The designs left here are passed on by name, so the card fitter can tell them apart.
      return fitCardLabel(label, design, font);
  }
}
