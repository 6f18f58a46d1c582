/*
 * Mounts the gift rain on a canvas stage, which gets a scene factory and the current props.
 */
import { CanvasStage } from '../canvas-stage.tsx';
import type { GiftRainProps } from './scene.ts';
import { GiftRainScene } from './scene.ts';

export const GiftRainStage = (props: GiftRainProps) => (
  <CanvasStage make={() => new GiftRainScene(props)} props={props} still={props.still} className="kvrrain" />
);
