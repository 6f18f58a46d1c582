/*
 * Draws two inline icons that are hidden from screen readers and can't take the focus. The coin
 * takes its fill from the surrounding text colour, while the other glyph has fixed colours.
 */
import { tiktok } from '../icons/shapes.ts';

/** The live platform's gift currency. */
export const CoinIcon = () => (
  <svg
    className="qp-coin"
    width={18}
    height={18}
    viewBox="0 0 24 24"
    fill="currentColor"
    aria-hidden="true"
    focusable="false"
  >
    <path d="M3 10.6v3.2c0 2.6 4 4.7 9 4.7s9-2.1 9-4.7v-3.2" opacity="0.5" />
    <ellipse cx="12" cy="10.6" rx="9" ry="4.7" />
    <ellipse
      cx="12"
      cy="10.6"
      rx="5.4"
      ry="2.6"
      fill="none"
      stroke="#17181B"
      strokeOpacity="0.5"
      strokeWidth="1.5"
    />
  </svg>
);

/**
 * Later paths cover earlier ones, so the white shape has to come last; the two coloured copies
 * show only where their shifts stick out.
 */
export const TikTokGlyph = () => (
  <svg
    className="qp-tt-glyph"
    width={20}
    height={20}
    viewBox="-2 -2 28 28"
    aria-hidden="true"
    focusable="false"
  >
    <path d={tiktok} fill="#25F4EE" transform="translate(-1 -1)" />
    <path d={tiktok} fill="#FE2C55" transform="translate(1 1)" />
    <path d={tiktok} fill="#fff" />
  </svg>
);
