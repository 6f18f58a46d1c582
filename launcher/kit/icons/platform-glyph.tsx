/*
 * Looks up a platform's logo path and draws it filled through `Glyph`; a name the map lacks falls
 * back to the TikTok logo.
 */
import { Glyph } from './drawing.tsx';
import { tiktok } from './shapes.ts';

/**
 * Cut-outs such as the play triangle are extra loops, which the `evenodd` rule leaves empty.
 */
const LOGOS: ReadonlyMap<string, string> = new Map([
  [
    'youtube',
    'M5.5 5h13A3.5 3.5 0 0 1 22 8.5v7a3.5 3.5 0 0 1-3.5 3.5h-13A3.5 3.5 0 0 1 2 15.5v-7A3.5 3.5 0 0 1 5.5 5zM10 8.6v6.8l5.9-3.4z',
  ],
  [
    'twitch',
    'M4.6 2.5L3 6.4v12.2h4.3v3h2.5l3-3h3.5l4.7-4.7V2.5zM6 4.4h13.1v8.6l-2.7 2.7h-4.1l-3 3v-3H6zM11.2 7.3h1.9v5h-1.9zM15.5 7.3h1.9v5h-1.9z',
  ],
  ['kick', 'M3.5 3h6v4.5h2v-2h2V3h7v6.5h-2v2h-1.5v1H18.5v2h2V21h-7v-2.5h-2v-2h-2V21h-6z'],
]);

/** The logo of a live platform, in the text's colour. */
export const PlatformGlyph = ({ platform, size }: { platform: string; size: number }) => (
  <Glyph drawing={LOGOS.get(platform) ?? tiktok} filled fillRule="evenodd" size={size} />
);
