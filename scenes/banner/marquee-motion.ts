import { BANNER_CANVAS_WIDTH } from '#shared/banner/banner-sizes.ts';

export const isPositive = (value: number): boolean => Number.isFinite(value) && value > 0;

/** `speed` is the seconds in which the strip moves by the canvas's width. */
const marqueeDuration = (width: number, speed: number): number =>
  (width / BANNER_CANVAS_WIDTH) * speed * 1000;

/** Enough to fill the viewport, and one to scroll in. */
export const marqueeCopies = (width: number, viewport: number): number =>
  Math.max(2, Math.ceil(viewport / width) + 1);

/** One endless animation of the track. A new width or speed carries on from the same pixel. */
export function createMarqueeMotion(track: Pick<HTMLElement, 'animate'>) {
  let running: { animation: Animation; distance: number; duration: number } | null = null;

  function update(width: number, speed: number): void {
    if (!isPositive(width) || !isPositive(speed)) return;
    const duration = marqueeDuration(width, speed);
    if (running?.distance === width && running.duration === duration) return;
    const keyframes = [{ transform: 'translateX(0px)' }, { transform: `translateX(${-width}px)` }];
    const animation =
      running?.animation ?? track.animate(keyframes, { duration, iterations: Number.POSITIVE_INFINITY });
    if (running) {
      const pixels = ((Number(animation.currentTime) / running.duration) % 1) * running.distance;
      const effect = animation.effect as KeyframeEffect;
      effect.setKeyframes(keyframes);
      effect.updateTiming({ duration });
      animation.currentTime = ((pixels % width) / width) * duration;
    }
    running = { animation, distance: width, duration };
  }

  function dispose(): void {
    running?.animation.cancel();
    running = null;
  }

  return { update, dispose };
}
