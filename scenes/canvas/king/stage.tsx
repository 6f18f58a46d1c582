/*
 * Translates the king's words and hands them to a KingScene, along with the other inputs, on the
 * shared canvas stage.
 */
import { KING_TEXT } from '#shared/stream-overlays/on-stream-text.ts';
import { useT } from '../../common/text.ts';
import { CanvasStage } from '../canvas-stage.tsx';
import type { KingProps } from './scene.ts';
import { KingScene } from './scene.ts';

export function KingOfTheHillStage(inputs: Omit<KingProps, 'words'>) {
  const t = useT();
  const words = {
    kingEmpty: t(KING_TEXT.kingEmpty),
    kingNoChallenger: t(KING_TEXT.kingNoChallenger),
    kingNext: t(KING_TEXT.kingNext),
  };
  // Can be a new object without a new state; the scene then finds nothing to animate.
  const props = { ...inputs, words };
  return (
    <CanvasStage make={() => new KingScene(props)} props={props} still={props.still} className="kvrking" />
  );
}
