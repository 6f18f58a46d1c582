/*
 * Lists the fonts a config can name by key and turns such a key into a CSS font stack. An unknown
 * key gets the system stack.
 */
import { textKey } from '#shared/text-key.ts';

/**
 * The label is also the family name in the stack, so it must match the font's real name and must
 * not be translated. The quotes allow names such as "Press Start 2P".
 */
const font = (key: string, label: string, fallback = 'sans-serif') => ({
  key,
  label,
  css: `"${label}", ${fallback}`,
});

/**
 * Its label is a text key, unlike the font names.
 */
const SYSTEM_FONT = {
  key: 'system',
  label: textKey('System default'),
  css: 'system-ui, -apple-system, "Segoe UI", Roboto, sans-serif',
};

/** The fonts of the older overlays. The newer ones have the same keys, but stacks of their own. */
export const FOLLOWER_ALERT_FONTS = [
  SYSTEM_FONT,
  font('inter', 'Inter'),
  font('poppins', 'Poppins'),
  font('montserrat', 'Montserrat'),
  font('oswald', 'Oswald'),
  font('bebas', 'Bebas Neue'),
  font('anton', 'Anton'),
  font('bungee', 'Bungee'),
  font('righteous', 'Righteous'),
  font('orbitron', 'Orbitron'),
  font('press-start', 'Press Start 2P', 'monospace'),
  font('bangers', 'Bangers', 'cursive'),
  font('permanent-marker', 'Permanent Marker', 'cursive'),
  font('pacifico', 'Pacifico', 'cursive'),
  font('lobster', 'Lobster', 'cursive'),
  font('impact', 'Impact', '"Arial Narrow Bold", sans-serif'),
];

export const getFontCss = (key: string): string =>
  (FOLLOWER_ALERT_FONTS.find((entry) => entry.key === key) ?? SYSTEM_FONT).css;
