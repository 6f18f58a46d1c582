import type { TextKey } from '../text-key.ts';
import { textKey } from '../text-key.ts';

/** Three stops of a gradient. */
export type BannerColors = readonly [string, string, string];

export const BANNER_BACKGROUND_COLORS = {
  streamGlow: ['#6d28d9', '#2563eb', '#06b6d4'],
  midnightPop: ['#0f172a', '#0369a1', '#22d3ee'],
  candyRush: ['#ec4899', '#8b5cf6', '#38bdf8'],
  arcadeSunset: ['#f97316', '#ec4899', '#7c3aed'],
  electricIce: ['#111827', '#7c3aed', '#22d3ee'],
  mint: ['#0f766e', '#14b8a6', '#67e8f9'],
  galaxy: ['#312e81', '#7e22ce', '#db2777'],
  tropical: ['#059669', '#06b6d4', '#facc15'],
  fire: ['#7f1d1d', '#ea580c', '#facc15'],
  dream: ['#818cf8', '#c084fc', '#f9a8d4'],
  limePop: ['#365314', '#65a30d', '#bef264'],
  roseGold: ['#9f1239', '#e11d48', '#fda4af'],
} satisfies Record<string, BannerColors>;

export type BannerBackgroundPreset = 'transparent' | keyof typeof BANNER_BACKGROUND_COLORS;

/** In the order in which they are offered. */
export const BANNER_BACKGROUND_PRESETS: readonly { id: BannerBackgroundPreset; name: TextKey }[] = [
  { id: 'transparent', name: textKey('Transparent') },
  { id: 'streamGlow', name: textKey('Stream Glow') },
  { id: 'midnightPop', name: textKey('Night Signal') },
  { id: 'candyRush', name: textKey('Soft Aurora') },
  { id: 'arcadeSunset', name: textKey('Deep Pulse') },
  { id: 'electricIce', name: textKey('Cyan Beam') },
  { id: 'mint', name: textKey('Mint') },
  { id: 'galaxy', name: textKey('Galaxy') },
  { id: 'tropical', name: textKey('Tropical') },
  { id: 'fire', name: textKey('Fire') },
  { id: 'dream', name: textKey('Dream') },
  { id: 'limePop', name: textKey('Lime Pop') },
  { id: 'roseGold', name: textKey('Rose Gold') },
];

export const colorsForBackgroundPreset = (preset: BannerBackgroundPreset): BannerColors =>
  BANNER_BACKGROUND_COLORS[preset === 'transparent' ? 'streamGlow' : preset];
