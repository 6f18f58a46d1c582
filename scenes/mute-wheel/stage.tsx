/*
 * Draws the mute wheel scene from a frame and the time at which it was true. useStageView turns
 * both into a phase, which switches between two stacked layers: the design's Spinner for a spin
 * and its result, and its Timer for the countdown and the notice after it. The same phase gates
 * the sound. Each layer measures its own drawing and scales it to the measured stage. The Spinner
 * is keyed by the spin's id, so another spin mounts a new one instead of inheriting the state of
 * the last.
 */
import type { ReactNode } from 'react';
import { useMemo, useState } from 'react';
import type { MuteWheelLiveFrame } from '#shared/mute-wheel/frame.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';
import { MUTE_WHEEL_DESIGN_SIZE } from '#shared/mute-wheel/style.ts';
import type { BoxSize } from '../common/use-box-size.ts';
import { useBoxSize } from '../common/use-box-size.ts';
import { useReducedMotion } from '../common/use-media-query.ts';
import { MUTE_WHEEL_DESIGN_DEFS } from './designs/table.ts';
import { canvasSize, LetteringContext, muteWheelLettering, stageLook } from './look.ts';
import { useSpinSound } from './sound.ts';
import styles from './stage.module.css';
import { showsSpin } from './timeline.ts';
import { isFrozen, useStageView } from './use-stage-view.ts';

/** Room for outlines, glows and tilts around a drawing. */
const BLEED = 36;

/**
 * The smaller ratio wins, so that the box fits both ways: a 400 × 100 box in a room of 800 × 300
 * gives min(2, 3) = 2.
 */
const fitInto = (room: BoxSize, { width, height }: BoxSize) =>
  Math.min(room.width / width, room.height / height);

interface LayerProps {
  name: 'spin' | 'timer';
  on: boolean;
  room: BoxSize;
  style: MuteWheelStyle;
  children: ReactNode;
}

/** At 100 % the design's box fills the room. Above that, each layer grows until its own drawing meets the edge. */
function Layer({ name, on, room, style, children }: LayerProps) {
  // State instead of a ref, because attaching the element has to cause the render in which its
  // size is read.
  const [element, setElement] = useState<HTMLElement | null>(null);
  const { width, height } = useBoxSize(element);
  const fit = fitInto(room, MUTE_WHEEL_DESIGN_SIZE[style.design]);
  // With a fit of 1.5 and a measured drawing of 364 × 164, a room of 800 × 600 allows min(800 /
  // 400, 600 / 200) = 2. A style scale of 1.6 asks for 2.4 and is held at 2. The outer maximum
  // keeps a drawing bigger than its design box from pushing the limit below the plain fit.
  const largest = Math.max(fit, fitInto(room, { width: width + BLEED, height: height + BLEED }));
  return (
    <div className={styles.layer} data-layer={name} data-on={on}>
      <div
        ref={setElement}
        className={styles.drawing}
        style={{ transform: `scale(${Math.min(fit * style.scale, largest)})` }}
      >
        {children}
      </div>
    </div>
  );
}

interface StageProps {
  style: MuteWheelStyle;
  frame: MuteWheelLiveFrame | null;
  /** `performance.now()` when the frame was true, or `FROZEN_AT`. */
  receivedAt: number;
  /** Only a preview heeds reduced motion: that is the streamer's wish, not the viewers'. */
  mode?: 'obs' | 'preview';
}

/** Fills its positioned parent with the wheel as viewers see it: spin, result, countdown, "unmuted", nothing. */
export function MuteWheelStage({ style, frame, receivedAt, mode = 'obs' }: StageProps) {
  const [root, setRoot] = useState<HTMLElement | null>(null);
  const room = useBoxSize(root);
  const reducedMotion = useReducedMotion() && mode === 'preview';
  const frozen = isFrozen(receivedAt);
  const { phase, shown, countdown } = useStageView(frame, receivedAt, reducedMotion);

  const { Spinner, Timer, ticks } = MUTE_WHEEL_DESIGN_DEFS[style.design];
  const spin = shown?.spin;
  // The clock makes a new `shown` at each step, but during a spin its record is the anchored one,
  // so the ticks aren't counted again for every animation frame.
  const tickCount = useMemo(() => (spin ? ticks(spin) : 0), [spin, ticks]);
  const volume = !frozen && frame?.sound.enabled ? frame.sound.volume : 0;
  // `shown` outlives the reveal so that the wheel can fade, so the phase has to decide when the
  // sound gets null.
  useSpinSound(showsSpin(phase) ? shown : null, tickCount, volume);

  const look = useMemo(() => stageLook(style), [style]);
  // A context value that stays the same between clock steps spares its consumers a render at each
  // of them.
  const lettering = useMemo(() => muteWheelLettering(style), [style]);
  return (
    <div
      ref={setRoot}
      className={styles.stage}
      aria-hidden={mode === 'preview'}
      data-design={style.design}
      data-phase={phase}
      data-motion={frozen ? 'frozen' : 'running'}
      data-reduced-motion={reducedMotion}
      {...look}
    >
      <LetteringContext value={lettering}>
        <div className={styles.canvas} style={canvasSize(style)}>
          <Layer name="spin" on={showsSpin(phase)} room={room} style={style}>
            {shown && <Spinner key={shown.spin.id} style={style} {...shown} />}
          </Layer>
          <Layer name="timer" on={phase === 'timer' || phase === 'unmuted'} room={room} style={style}>
            <Timer style={style} countdown={countdown} />
          </Layer>
        </div>
      </LetteringContext>
    </div>
  );
}
