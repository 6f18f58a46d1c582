import { productHost } from './product-hosts.mjs';
import { hasStandIns } from './secure-address.ts';

const FONT_SERVICE = productHost('fonts');
/** They come with Windows, and the font service doesn't have them. */
const SYSTEM_FONTS = ['Impact', 'Arial Black'];

let fontService = FONT_SERVICE;

/** Called once at a page's start, after `trustLoopback`: a service on this machine also stands in for the fonts. */
export function initWebFonts(serviceUrl: string): void {
  fontService = hasStandIns(serviceUrl) ? `${serviceUrl}/outside/fonts` : FONT_SERVICE;
}

export const fontSlug = (family: string): string => family.trim().toLowerCase().replace(/\s+/g, '-');

/** A family as the font service is asked for it, such as "dm-sans:400,700"; null for a system font. */
export const webFontSpec = (family: string, weights: readonly number[] = [400]): string | null =>
  SYSTEM_FONTS.includes(family) ? null : `${encodeURIComponent(fontSlug(family))}:${weights.join(',')}`;

/** The style sheet of a spec, or of several joined by "|". */
export const webFontHref = (spec: string | null, display?: 'swap'): string | null =>
  spec && `${fontService}/css?family=${spec}${display ? `&display=${display}` : ''}`;
