import type { ComponentType } from 'react';
import { useMemo } from 'react';
import type { SpinnerProps, SpinProps } from '../designs/design.ts';
import { buildMuteTrack, WIN_AT } from '../designs/draws.ts';

export interface CellProps extends SpinProps {
  segment: number;
  /** Undefined until the landing. */
  outcome?: 'won' | 'lost';
}

interface StripProps extends SpinnerProps {
  Cell: ComponentType<CellProps>;
  axis: 'X' | 'Y';
  /** From one cell to the next, in pixels. */
  pitch: number;
  /** Puts the first cell under the marker. */
  className?: string;
}

/** The spin's track as one piece that slides until the winner's cell stands where the first one stood. */
export function Strip({ Cell, axis, pitch, className, style, spin, progress, landed }: StripProps) {
  const cells = useMemo(
    () =>
      [...buildMuteTrack(spin).entries()].map(([index, segment]) => {
        const outcome = index === WIN_AT ? 'won' : 'lost';
        return <Cell key={index} {...{ style, spin, segment }} outcome={landed ? outcome : undefined} />;
      }),
    [Cell, style, spin, landed],
  );
  const transform = `translate${axis}(${-progress * WIN_AT * pitch}px)`;
  return (
    <div className={className} style={{ transform }} data-mover="strip">
      {cells}
    </div>
  );
}
