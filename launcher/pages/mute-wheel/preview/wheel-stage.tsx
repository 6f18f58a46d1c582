/*
 * Draws the shared MuteWheelStage in preview mode, after passing the texts of its style and frame
 * through the syllable marker.
 */
import type { ComponentProps } from 'react';
import { useMemo } from 'react';
import { useSyllables } from '#launcher/kit/use-syllables.ts';
import { MuteWheelStage } from '#scenes/mute-wheel/stage.tsx';
import { markWheelFrame, markWheelStyle } from '#scenes/syllables/stage-texts.ts';

type Props = Omit<ComponentProps<typeof MuteWheelStage>, 'mode'>;

/** The wheel as viewers see it. */
export function WheelStage({ style, frame, receivedAt }: Props) {
  const mark = useSyllables();
  // Memoized separately, so a new frame doesn't mark the unchanged style again.
  const marked = {
    style: useMemo(() => markWheelStyle(style, mark), [style, mark]),
    frame: useMemo(() => markWheelFrame(frame, mark), [frame, mark]),
  };
  return <MuteWheelStage {...marked} receivedAt={receivedAt} mode="preview" />;
}
