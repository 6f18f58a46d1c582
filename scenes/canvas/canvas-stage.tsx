import { useEffect, useEffectEvent, useRef } from 'react';
import type { SceneRun } from './run-scene.ts';
import { runScene } from './run-scene.ts';
import type { CanvasScene } from './scene.ts';
import { STAGE_H, STAGE_W } from './scene.ts';

interface CanvasStageProps<Props> {
  make: () => CanvasScene<Props>;
  props: Props;
  still?: boolean;
  className: string;
}

/** Hosts one scene on 800 by 600 pixels. Scale it as a whole; the canvas stays sharp. */
export function CanvasStage<Props>({ make, props, still = false, className }: CanvasStageProps<Props>) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const run = useRef<SceneRun<Props>>(null);
  const start = useEffectEvent((isStill: boolean) => {
    const context = canvas.current?.getContext('2d');
    return context ? runScene(context, make(), props, isStill) : null;
  });

  // Before the effect below, so that a new scene gets its first inputs only once.
  useEffect(() => run.current?.update(props), [props]);

  useEffect(() => {
    run.current = start(still);
    return () => {
      run.current?.stop();
      run.current = null;
    };
  }, [still]);

  return (
    <canvas
      ref={canvas}
      className={className}
      style={{ display: 'block', width: STAGE_W, height: STAGE_H }}
    />
  );
}
