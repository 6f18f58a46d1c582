/*
 * Turns a mute wheel style into what the page needs to show it: font links, letter widths, CSS
 * variables and a canvas size. Most of it branches on whether the design is a lucky one, which
 * takes its looks from a prize picker theme, or a show design, which takes colours and corners
 * from the style. The lettering has to agree with the font the style sheets set, because label
 * sizes are worked out from it.
 */
import type { CSSProperties } from 'react';
import { createContext, useContext } from 'react';
import { FONT_WIDTHS } from '#shared/font-widths/mute-wheel.ts';
import { FONT_WIDTHS as THEME_FONTS } from '#shared/font-widths/pickers.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { isMuteWheelLuckyDesign, MUTE_WHEEL_DESIGN_SIZE } from '#shared/mute-wheel/style.ts';
import type { Lettering } from '#shared/text-width.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import { hexToRgba, relativeLuminance } from '../lucky/colors.ts';
import { luckyThemeCssVars, luckyThemeFontHrefs } from '../lucky/theme-style.ts';
import { getLuckyTheme } from '../lucky/themes.ts';

/**
 * `CSSProperties` alone rejects custom properties in an object literal.
 */
export type StyleWithVars = CSSProperties & Record<`--${string}`, string | number>;

const MUTE_WHEEL_SHOW_FONT = 'Luckiest Guy';

/**
 * The later fonts stand in until the web font has loaded, and for glyphs it lacks.
 */
export const muteWheelFontStack = (font: string): string =>
  `"${font}", Inter, "Segoe UI", system-ui, sans-serif`;

/** How a design's labels are set. */
export function muteWheelLettering({ design, theme, font }: MuteWheelStyle): Lettering {
  if (isMuteWheelLuckyDesign(design)) {
    const { font: fonts, finish } = getLuckyTheme(theme);
    // Neon letters stand further apart, and the fitting has to count that or long labels come out
    // too wide.
    return { font: THEME_FONTS[fonts.display], spacing: finish.kind === 'neon' ? 0.04 : 0 };
  }
  return design === 'mini-pill'
    ? { font: FONT_WIDTHS[font] }
    : { font: FONT_WIDTHS[MUTE_WHEEL_SHOW_FONT], spacing: 0.02 };
}

/**
 * Without a provider, labels are fitted with no font or spacing given.
 */
export const LetteringContext = createContext<Lettering>({});
export const useLettering = (): Lettering => useContext(LetteringContext);

const muteWheelFontHref = (font: string) => webFontHref(webFontSpec(font, [400, 600, 700, 800]));

/** For `useFontLinks`. The stage loads no fonts itself. */
export function muteWheelFontHrefs({ design, theme, font }: MuteWheelStyle): (string | null)[] {
  if (isMuteWheelLuckyDesign(design)) return luckyThemeFontHrefs(getLuckyTheme(theme));
  // The two show designs write the viewer's name in Inter.
  return (design === 'mini-pill' ? [font] : [MUTE_WHEEL_SHOW_FONT, 'Inter']).map(muteWheelFontHref);
}

export function muteWheelLuckyPalette(theme: MuteWheelStyle['theme'], demute: boolean): readonly string[] {
  const { segmentPalette } = getLuckyTheme(theme);
  // Copied first, since `reverse` works in place and would turn round the theme's own palette for
  // later callers.
  return demute ? [...segmentPalette].reverse() : segmentPalette;
}

/**
 * A fill of exactly 0.32 still gets white ink.
 */
export const inkOn = (fill: string): string => (relativeLuminance(fill) > 0.32 ? '#111111' : '#ffffff');

function luckyVars(style: MuteWheelStyle): StyleWithVars {
  const theme = getLuckyTheme(style.theme);
  return {
    ...luckyThemeCssVars(theme, style.themeAccent),
    '--mws-card-back-ink': theme.cardBack.ink,
    '--mws-rim': theme.wheel.rim,
    '--mws-hub': theme.wheel.hub,
  };
}

/**
 * The shade fades with the panel, to 0.4 * 0.5 = 0.2 at half opacity. The edge keeps its 0.12
 * until the panel is fully clear, then goes too, so no outline is left round nothing.
 */
const showVars = ({ colors, panelOpacity, font, corners }: MuteWheelStyle): StyleWithVars => ({
  '--mws-accent': colors.accent,
  '--mws-panel': hexToRgba(colors.panel, panelOpacity),
  '--mws-panel-edge': hexToRgba(colors.text, panelOpacity > 0 ? 0.12 : 0),
  '--mws-panel-shade': hexToRgba('#000000', 0.4 * panelOpacity),
  '--mws-text': colors.text,
  '--mws-text-dim': hexToRgba(colors.text, 0.7),
  '--mws-track': hexToRgba(colors.text, 0.14),
  '--mws-font': muteWheelFontStack(font),
  '--mws-show': muteWheelFontStack(MUTE_WHEEL_SHOW_FONT),
  '--mws-radius': corners === 'sharp' ? '18px' : '999px',
});

/** The design's natural size, which its style sheets measure in. */
export function canvasSize({ design }: MuteWheelStyle): StyleWithVars {
  // React adds `px` to plain numbers for real properties but not for custom ones, so those spell
  // it out.
  const { width, height } = MUTE_WHEEL_DESIGN_SIZE[design];
  return { width, height, '--mws-width': `${width}px`, '--mws-height': `${height}px` };
}

/** The attributes of the stage's root that the style sheets read. */
export function stageLook(style: MuteWheelStyle) {
  // Show designs carry neither data attribute, so rules that ask for a finish or a card back don't
  // match them.
  if (!isMuteWheelLuckyDesign(style.design)) return { style: showVars(style) };
  const { finish, cardBack } = getLuckyTheme(style.theme);
  return { style: luckyVars(style), 'data-finish': finish.kind, 'data-card-back': cardBack.pattern };
}
