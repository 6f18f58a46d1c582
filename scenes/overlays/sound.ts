import { clamp } from '#shared/limits.ts';
import type { OverlaySound } from '#shared/stream-overlays/clean.ts';

/** Plays a style's sound once, at a volume from 0 to 100. A sound that fails is skipped. */
export function playOverlaySound(sound: OverlaySound | null, volume: number): void {
  if (!sound) return;
  const audio = new Audio(sound.url);
  audio.volume = clamp(volume / 100, { min: 0, max: 1 });
  audio.play().catch(() => {});
}
