import { useLayoutEffect, useRef, useState } from 'react';
import { useBoxSize } from '#scenes/common/use-box-size.ts';

const TOLERANCE_PX = 0.5;
/** This close to the end, the streamer counts as being at the newest message. */
const AT_BOTTOM_PX = 8;

/** How many messages to fold so that the rest fits. Reads the box while nothing is folded. */
function foldCount(box: HTMLElement): number {
  const { rowGap, paddingTop, paddingBottom } = getComputedStyle(box);
  const gap = Number.parseFloat(rowGap) || 0;
  const room = box.clientHeight - Number.parseFloat(paddingTop) - Number.parseFloat(paddingBottom);
  if (!(room > 0)) return 0;
  const taken = (part: Element | null) => (part ? part.getBoundingClientRect().height + gap : 0);
  const part = (name: string, within: Element = box) => within.querySelector(`[data-part=${name}]`);
  const units = [...box.querySelectorAll('[data-part=unit]')];

  let rest = units.reduce((sum, unit) => sum + taken(unit), taken(part('end')) - gap);
  for (const [folded, unit] of units.entries()) {
    // Below the button, the first message shown needs a day of its own.
    const above = folded === 0 ? 0 : taken(part('earlier')) + (part('day', unit) ? 0 : taken(part('day')));
    if (rest + above <= room + TOLERANCE_PX) return folded;
    rest -= taken(unit);
  }
  return Math.max(0, units.length - 1);
}

/**
 * Folds the oldest messages that don't fit, and keeps the newest in view. `content` changes with the messages,
 * `layout` with whatever else changes their height.
 */
export function useThreadFit(box: HTMLElement | null, content: string, layout: string) {
  const { width, height } = useBoxSize(box);
  const key = [content, layout, width, height].join(':');
  const [fit, setFit] = useState({ key: '', content: '', folded: 0 });
  /** The content's height before the streamer asked for the earlier messages. */
  const [expandedFrom, setExpandedFrom] = useState<number | null>(null);
  const isExpanded = expandedFrom !== null;
  const isMeasuring = fit.key !== key;
  const follows = useRef(true);

  useLayoutEffect(() => {
    if (!box || !isMeasuring) return;
    if (content !== fit.content) follows.current = true;
    setFit({ key, content, folded: isExpanded ? 0 : foldCount(box) });
  }, [box, isMeasuring, isExpanded, key, content, fit.content]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: after each measurement.
  useLayoutEffect(() => {
    if (box && follows.current) box.scrollTop = box.scrollHeight;
  }, [box, fit]);

  // What was in view stays, with the newest of the earlier messages above it.
  useLayoutEffect(() => {
    if (!box || expandedFrom === null) return;
    follows.current = false;
    box.scrollTop = box.scrollHeight - expandedFrom - box.clientHeight / 3;
  }, [box, expandedFrom]);

  return {
    folded: isMeasuring || isExpanded ? 0 : fit.folded,
    /** The button is there to be measured, too. */
    hasEarlier: !isExpanded && (isMeasuring || fit.folded > 0),
    expand: () => setExpandedFrom(box?.scrollHeight ?? 0),
    onScroll() {
      // A box that has just shrunk isn't at its end, though the streamer hasn't scrolled.
      if (box?.clientHeight === height)
        follows.current = box.scrollHeight - box.scrollTop - height < AT_BOTTOM_PX;
    },
  };
}
