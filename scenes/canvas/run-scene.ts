import { beginFrame, fitBackingStore } from './backing-store.ts';
import { onPictureLoad } from './pictures.ts';
import type { CanvasScene } from './scene.ts';

/** After a stall the scene goes on where it was, instead of jumping. */
const MAX_STEP_S = 0.05;
/** No event tells when a host scales the stage, and measuring forces a layout. */
const FRAMES_PER_MEASURE = 32;

export interface SceneRun<Props> {
  update(props: Props): void;
  stop(): void;
}

/** Paints a scene at every frame while it is busy, or, when `still`, at every change. */
export function runScene<Props>(
  c: CanvasRenderingContext2D,
  scene: CanvasScene<Props>,
  firstProps: Props,
  still: boolean,
): SceneRun<Props> {
  let clock = 0;
  let frames = 0;
  let lastTime: number | undefined;
  let request = 0;

  function paint(): void {
    beginFrame(c);
    scene.draw(c, clock);
  }

  function frame(time: number): void {
    const dt = Math.min(MAX_STEP_S, (time - (lastTime ?? time)) / 1000);
    lastTime = time;
    clock += dt;
    if (frames++ % FRAMES_PER_MEASURE === 0) fitBackingStore(c.canvas);
    scene.step(dt);
    paint();
    request = (scene.isBusy?.() ?? true) ? requestAnimationFrame(frame) : 0;
  }

  function refresh(): void {
    fitBackingStore(c.canvas);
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
      if (still) return refresh();
      if (request) return;
      // Its host may have scaled the stage meanwhile.
      frames = 0;
      request = requestAnimationFrame(frame);
    },
    stop() {
      cancelAnimationFrame(request);
      window.removeEventListener('resize', refresh);
      stopListening?.();
      scene.dispose?.();
    },
  };
}
