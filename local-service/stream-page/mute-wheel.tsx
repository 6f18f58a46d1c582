import { useFontLinks } from '#scenes/common/use-font-links.ts';
import { muteWheelFontHrefs } from '#scenes/mute-wheel/look.ts';
import { MuteWheelStage } from '#scenes/mute-wheel/stage.tsx';
import type { MuteWheelPageEvent } from '#shared/mute-wheel/frame.ts';
import type { StreamViewProps } from './view.ts';

/** Every event repeats the stored frame, so its times count from when it was posted. */
export function MuteWheelPage({ state, receivedAt }: StreamViewProps<MuteWheelPageEvent>) {
  const { style, frame, ageMs } = state;
  useFontLinks(muteWheelFontHrefs(style));
  return <MuteWheelStage style={style} frame={frame} receivedAt={receivedAt - ageMs} />;
}
