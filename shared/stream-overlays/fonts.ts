/*
 * Holds the fonts an overlay can use, each with its CSS family list and, where one has to be
 * loaded, its web font. A stored key goes through `streamOverlayFont`, which finds the row, and
 * `streamOverlayFontHref` turns that row's web font into an address. The key type is derived from
 * the rows.
 */
import { textKey } from '../text-key.ts';
import { webFontHref } from '../web-fonts.ts';

export type StreamOverlayFont<K extends string = StreamOverlayFontKey> = {
  key: K;
  label: string;
  css: string;
  /**
   * Family and weights to load, such as `oswald:400,700`. Null for a font that is taken from the
   * viewer's system.
   */
  webFont: string | null;
  /** A face with a single weight: drawn regular, with wider letter spacing. */
  display: boolean;
};

/**
 * Takes `display` first, so that `textFont` and `displayFont` stay generic and each row keeps its
 * key as a literal. `K` is passed on explicitly: the default, `StreamOverlayFontKey`, is itself
 * derived from these rows.
 */
const fontRow =
  (display: boolean) =>
  <K extends string>(key: K, label: string, css: string, webFont: string | null): StreamOverlayFont<K> => ({
    key,
    label,
    css,
    webFont,
    display,
  });
const textFont = fontRow(false);
const displayFont = fontRow(true);

/**
 * The first row is also the fallback for unknown keys, so it should stay one that needs no
 * loading.
 */
export const STREAM_OVERLAY_FONTS = [
  textFont(
    'system',
    textKey('System default'),
    'system-ui, -apple-system, "Segoe UI", Roboto, sans-serif',
    null,
  ),
  textFont('inter', 'Inter', 'Inter, system-ui, sans-serif', 'inter:400,700,800'),
  textFont('poppins', 'Poppins', 'Poppins, sans-serif', 'poppins:400,700,800'),
  textFont('montserrat', 'Montserrat', 'Montserrat, sans-serif', 'montserrat:400,700,800'),
  textFont('oswald', 'Oswald', 'Oswald, sans-serif', 'oswald:400,700'),
  displayFont('bebas', 'Bebas Neue', '"Bebas Neue", sans-serif', 'bebas-neue:400'),
  displayFont('anton', 'Anton', 'Anton, sans-serif', 'anton:400'),
  displayFont('bungee', 'Bungee', 'Bungee, sans-serif', 'bungee:400'),
  displayFont('righteous', 'Righteous', 'Righteous, sans-serif', 'righteous:400'),
  textFont('orbitron', 'Orbitron', 'Orbitron, sans-serif', 'orbitron:400,700'),
  displayFont('press-start', 'Press Start 2P', '"Press Start 2P", monospace', 'press-start-2p:400'),
  displayFont('bangers', 'Bangers', 'Bangers, cursive', 'bangers:400'),
  displayFont('permanent-marker', 'Permanent Marker', '"Permanent Marker", cursive', 'permanent-marker:400'),
  displayFont('pacifico', 'Pacifico', 'Pacifico, cursive', 'pacifico:400'),
  displayFont('lobster', 'Lobster', 'Lobster, cursive', 'lobster:400'),
  displayFont('impact', 'Impact', 'Impact, "Arial Narrow Bold", sans-serif', null),
  displayFont(
    'luckiest',
    'Luckiest Guy',
    '"Luckiest Guy", Impact, "Arial Black", sans-serif',
    'luckiest-guy:400',
  ),
] as const;

export type StreamOverlayFontKey = (typeof STREAM_OVERLAY_FONTS)[number]['key'];

export const STREAM_OVERLAY_FONT_KEYS = STREAM_OVERLAY_FONTS.map(({ key }) => key);

/**
 * Takes any text, since a stored key may name no row: such a key gives `system`.
 */
export const streamOverlayFont = (key: string): StreamOverlayFont =>
  STREAM_OVERLAY_FONTS.find((font) => font.key === key) ?? STREAM_OVERLAY_FONTS[0];

export const streamOverlayFontHref = (key: string): string | null =>
  webFontHref(streamOverlayFont(key).webFont, 'swap');
