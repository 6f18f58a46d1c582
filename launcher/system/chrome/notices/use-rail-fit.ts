import { useLayoutEffect, useRef, useState } from 'react';

/** Less room than this beside the buttons belongs to the text alone. */
const ROOM_FOR_ART = 500;

interface Fit {
  /** The headline is longer than its lines. */
  isClamped: boolean;
  actionsWidth: number;
  hasRoomForArt: boolean;
}

/** What of a notice fits into its strip. */
export function useRailFit() {
  const rail = useRef<HTMLElement>(null);
  const text = useRef<HTMLParagraphElement>(null);
  const actions = useRef<HTMLDivElement>(null);
  const [fit, setFit] = useState<Fit>({ isClamped: false, actionsWidth: 0, hasRoomForArt: false });

  useLayoutEffect(() => {
    function measure() {
      if (!rail.current || !text.current || !actions.current) return;
      const { scrollHeight, clientHeight } = text.current;
      const actionsWidth = actions.current.offsetWidth;
      const next: Fit = {
        isClamped: scrollHeight > clientHeight + 1,
        actionsWidth,
        hasRoomForArt: rail.current.clientWidth - actionsWidth >= ROOM_FOR_ART,
      };
      setFit((last) => (JSON.stringify(last) === JSON.stringify(next) ? last : next));
    }
    measure();
    const observer = new ResizeObserver(measure);
    for (const { current } of [rail, text, actions]) if (current) observer.observe(current);
    return () => observer.disconnect();
  }, []);

  return { rail, text, actions, ...fit };
}
