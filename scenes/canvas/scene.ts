export const STAGE_W = 800;
export const STAGE_H = 600;

/** What a `CanvasStage` drives. Lengths are stage pixels, times seconds, angles radians. */
export interface CanvasScene<Props> {
  /** `first` is true once, for the inputs that the scene starts with: their events are history. */
  update(props: Props, first: boolean): void;
  step(dt: number): void;
  /** `clock` is the sum of all steps, so it stays 0 on a still stage. */
  draw(c: CanvasRenderingContext2D, clock: number): void;
  /** False: nothing moves until the next update, so that no frame is needed. Without it something always moves. */
  isBusy?(): boolean;
  dispose?(): void;
}
