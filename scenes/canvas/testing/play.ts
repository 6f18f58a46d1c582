/** Steps a scene at 50 frames a second, and calls `watch` after each. */
export function play(scene: { step(dt: number): void }, seconds: number, watch?: () => void): void {
  for (let frame = 0; frame < seconds * 50; frame++) {
    scene.step(0.02);
    watch?.();
  }
}
