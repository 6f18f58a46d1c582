/*
 * Mounts a BalloonScene on the shared canvas stage and passes it the props, also when they change.
 */
import { CanvasStage } from '../canvas-stage.tsx';
import type { BalloonProps } from './scene.ts';
import { BalloonScene } from './scene.ts';

export const BalloonPopStage = (props: BalloonProps) => (
  <CanvasStage
    make={() => new BalloonScene(props)}
    props={props}
    still={props.still}
    className="kvrballoon"
  />
);
