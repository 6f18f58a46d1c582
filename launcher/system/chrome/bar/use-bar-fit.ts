import type { RefObject } from 'react';
import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { MEASURED_KINDS } from './capsule-kind.ts';
import type { Fit } from './fit-order.ts';
import { FIT_ORDER, fitClasses } from './fit-order.ts';

interface Chip {
  /** There is an update chip. */
  present: boolean;
  /** Live, or about to be again: the chip would only distract. */
  streaming: boolean;
}

/** With the gaps beside it, 48 px by which the window can be held. */
const SPACER_MIN = 31.5;
const TOLERANCE = 0.5;

/** Finds how much the bar has to give up so that the widest state of the capsule fits. */
function measure(bar: HTMLElement, { present, streaming }: Chip): Fit | null {
  const cluster = bar.querySelector('[data-bar-cluster]');
  const spacer = bar.querySelector('[data-bar-spacer]');
  if (!cluster || !spacer) return null;
  const before = bar.className;
  const base = before.replace(/\s*\bqlc-c\d+/g, '');
  const apply = (fit: Fit) => {
    bar.className = [base, ...fitClasses(fit)].join(' ');
  };
  const overflows = () => {
    const end = bar.getBoundingClientRect().right - Number.parseFloat(getComputedStyle(bar).paddingRight);
    const isOutside = cluster.getBoundingClientRect().right > end + TOLERANCE;
    return isOutside || spacer.getBoundingClientRect().width < SPACER_MIN;
  };

  let level = 0;
  for (const kind of MEASURED_KINDS) {
    bar.dataset.measure = kind;
    apply({ level, chip: 0 });
    while (level < FIT_ORDER.length && overflows()) apply({ level: ++level, chip: 0 });
  }
  delete bar.dataset.measure;

  let chip: Fit['chip'] = 0;
  if (present && streaming) chip = 21;
  else if (present) {
    apply({ level, chip: 0 });
    if (overflows()) {
      apply({ level, chip: 20 });
      chip = overflows() ? 21 : 20;
    }
  }
  bar.className = before;
  return { level, chip };
}

/**
 * Measured before the frame is painted, so that nobody sees it. The bar's width changes with its content and with the
 * texts, whose translation may come after the new language.
 */
export function useBarFit(
  bar: RefObject<HTMLElement | null>,
  contentKey: string,
  texts: unknown,
  chip: Chip,
): Fit {
  const [fit, setFit] = useState<Fit>({ level: 0, chip: 0 });
  const { present, streaming } = chip;
  const refit = useEffectEvent(() => {
    const next = bar.current && measure(bar.current, { present, streaming });
    if (next) setFit((last) => (last.level === next.level && last.chip === next.chip ? last : next));
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them is an occasion.
  useLayoutEffect(() => refit(), [contentKey, texts, present, streaming]);
  useEffect(() => {
    const element = bar.current;
    if (!element) return;
    let frame = 0;
    let isMounted = true;
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frame);
      // Left to itself, a busy window paints further frames before it renders the new fit.
      frame = requestAnimationFrame(() => flushSync(() => refit()));
    });
    observer.observe(element);
    void document.fonts?.ready.then(() => isMounted && refit());
    return () => {
      isMounted = false;
      cancelAnimationFrame(frame);
      observer.disconnect();
    };
  }, [bar]);
  return fit;
}
