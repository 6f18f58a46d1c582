/**
 * Spreads each tuple into an SVG gradient stop keyed by its offset, so offsets must differ within
 * one list.
 */
export type GradientStop = readonly [offset: number, color: string, opacity?: number];

export const Stops = ({ stops }: { stops: readonly GradientStop[] }) =>
  stops.map(([offset, color, opacity]) => (
    <stop key={offset} offset={offset} stopColor={color} stopOpacity={opacity} />
  ));
