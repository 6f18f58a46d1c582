import { useLayoutEffect, useState } from 'react';

export interface BoxSize {
  width: number;
  height: number;
}

const UNMEASURED: BoxSize = { width: 0, height: 0 };

/**
 * An element's inner size with its padding, untouched by transforms; 0 by 0 until it is measured. A hidden element keeps
 * its last size. Hold the element in state (`ref={setElement}`), so that one that mounts later is measured too.
 */
export function useBoxSize(element: Element | null): BoxSize {
  const [size, setSize] = useState(UNMEASURED);
  useLayoutEffect(() => {
    if (!element) return;
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = element;
      if (width === 0 && height === 0) return;
      setSize((last) => (last.width === width && last.height === height ? last : { width, height }));
    };
    // The observer's first report would come after the first paint.
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [element]);
  return size;
}
