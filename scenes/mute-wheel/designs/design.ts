import type { ComponentType } from 'react';
import type { MuteWheelSpin } from '#shared/mute-wheel/frame.ts';
import type { MuteCountdown } from '#shared/mute-wheel/spin.ts';
import type { MuteWheelStyle } from '#shared/mute-wheel/style.ts';

export interface SpinProps {
  style: MuteWheelStyle;
  spin: MuteWheelSpin;
}

export interface LandingProps extends SpinProps {
  landed: boolean;
}

export interface SpinnerProps extends LandingProps {
  /** Eased, from 0 to 1. At 1 the winner is under the pointer. */
  progress: number;
}

export interface TimerProps {
  style: MuteWheelStyle;
  /** Without one it says "unmuted", also while it fades out. */
  countdown: MuteCountdown | null;
}

/** Pure views: whatever looks random comes from the spin's seed. A new spin mounts a new `Spinner`. */
export interface DesignDef {
  Spinner: ComponentType<SpinnerProps>;
  Timer: ComponentType<TimerProps>;
  /** How many cells, slices or hops a whole spin passes. */
  ticks(spin: MuteWheelSpin): number;
}
