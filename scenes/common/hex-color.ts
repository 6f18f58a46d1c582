const HEX = /^#?([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i;

/** White for anything but six hex digits. */
const channelsOf = (color: string): number[] =>
  HEX.exec(color.trim())
    ?.slice(1)
    .map((pair) => Number.parseInt(pair, 16)) ?? [255, 255, 255];

export const hexAlpha = (color: string, alpha: number): string =>
  `rgba(${channelsOf(color).join(', ')}, ${alpha})`;

/** Mixes in white: 0 keeps the colour, 1 gives white. */
export function lighten(color: string, amount: number): string {
  const pairs = channelsOf(color).map((channel) =>
    Math.round(channel + (255 - channel) * amount)
      .toString(16)
      .padStart(2, '0'),
  );
  return `#${pairs.join('').toUpperCase()}`;
}

/** Scales every channel: -0.5 halves the brightness. */
export function shade(color: string, factor: number): string {
  const channels = channelsOf(color).map((channel) => Math.min(255, Math.round(channel * (1 + factor))));
  return `rgb(${channels.join(',')})`;
}
