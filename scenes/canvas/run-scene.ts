import { clamp } from '#shared/limits.ts';
import { onPictureLoad } from './pictures.ts';
import type { CanvasScene } from './scene.ts';
import { STAGE_H, STAGE_W } from './scene.ts';

/** After a stall the scene goes on where it was, instead of jumping. */
const MAX_STEP_S = 0.05;
/** No event tells when a host scales the stage, and measuring forces a layout. */
const FRAMES_PER_MEASURE = 32;
const PIXEL_RATIO = { min: 0.5, max: 4 };

export interface SceneRun<Props> {
  update(props: Props): void;
  stop(): void;
}

/** Paints a scene at every frame, or, when `still`, at every change. */
export function runScene<Props>(
  c: CanvasRenderingContext2D,
  scene: CanvasScene<Props>,
  firstProps: Props,
  still: boolean,
): SceneRun<Props> {
  const { canvas } = c;
  let ratio = 0;
  let clock = 0;
  let frames = 0;
  let lastTime: number | undefined;
  let request = 0;

  function measure(): void {
    const scale = canvas.getBoundingClientRect().width / STAGE_W || 1;
    const next = clamp(scale * (window.devicePixelRatio || 1), PIXEL_RATIO);
    if (Math.abs(next - ratio) < 0.01) return;
    ratio = next;
    canvas.width = Math.round(STAGE_W * ratio);
    canvas.height = Math.round(STAGE_H * ratio);
  }

  function paint(): void {
    c.resetTransform();
    c.clearRect(0, 0, canvas.width, canvas.height);
    c.scale(ratio, ratio);
    c.imageSmoothingQuality = 'high';
    scene.draw(c, clock);
  }

  function frame(time: number): void {
    const dt = Math.min(MAX_STEP_S, (time - (lastTime ?? time)) / 1000);
    lastTime = time;
    clock += dt;
    if (frames++ % FRAMES_PER_MEASURE === 0) measure();
    scene.step(dt);
    paint();
    request = requestAnimationFrame(frame);
  }

  function refresh(): void {
    measure();
    paint();
  }

  scene.update(firstProps, true);
  window.addEventListener('resize', refresh);
  const stopListening = still ? onPictureLoad(refresh) : null;
  // A still stage waits for a frame too: by then its host has scaled it.
  request = requestAnimationFrame(still ? refresh : frame);

  return {
    update(props) {
      scene.update(props, false);
      if (still) refresh();
    },
    stop() {
      cancelAnimationFrame(request);
      window.removeEventListener('resize', refresh);
      stopListening?.();
      scene.dispose?.();
    },
  };
}
