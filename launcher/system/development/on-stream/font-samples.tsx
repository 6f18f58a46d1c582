/*
 * Loads a fixed set of web fonts and writes each family's name in its own face, so a font that
 * fails to load stands out.
 */
import { Card } from '#launcher/kit/card.tsx';
import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { webFontHref, webFontSpec } from '#shared/web-fonts.ts';
import styles from './on-stream.module.css';

/**
 * The split needs a comma followed by white space, so line breaks separate names too, while the
 * space inside "Bebas Neue" stays. The result is 26 names.
 */
const FAMILIES =
  `Anton, Bangers, Bebas Neue, Bungee, Chewy, DM Sans, Fredoka, Fredoka One, Inter, Lilita One, Lobster,
  Luckiest Guy, Manrope, Montserrat, Orbitron, Oswald, Outfit, Pacifico, Permanent Marker, Poppins, Press Start 2P,
  Righteous, Rubik Mono One, Sora, Space Grotesk, Titan One`.split(/,\s+/);

export function FontSamples() {
  useFontLinks(FAMILIES.map((family) => webFontHref(webFontSpec(family))));
  // The quotes keep names such as Press Start 2P valid in CSS, where an unquoted word can't begin
  // with a digit. Serif takes over while a family is unavailable.
  return (
    <Card title="Web fonts" count={FAMILIES.length}>
      <div className={styles.fonts}>
        {FAMILIES.map((family) => (
          <span key={family} style={{ fontFamily: `"${family}", serif` }}>
            {family}
          </span>
        ))}
      </div>
    </Card>
  );
}
