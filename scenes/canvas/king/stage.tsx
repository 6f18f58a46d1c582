import { useT } from '../../common/text.ts';
import { CanvasStage } from '../canvas-stage.tsx';
import type { KingProps } from './scene.ts';
import { KingScene } from './scene.ts';

export function KingOfTheHillStage(inputs: Omit<KingProps, 'words'>) {
  const t = useT();
  const words = {
    kingEmpty: t('Send a gift to take the crown'),
    kingNoChallenger: t('Out-gift the king to steal the crown'),
    kingNext: t('Next up'),
  };
  const props = { ...inputs, words };
  return (
    <CanvasStage make={() => new KingScene(props)} props={props} still={props.still} className="kvrking" />
  );
}
