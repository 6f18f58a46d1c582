import { useLayoutEffect, useState } from 'react';

const BAR_HEIGHT = 64;

/** Where the page's content begins. A notice can push it down at any time. */
export function useContentTop(): number {
  const [top, setTop] = useState(BAR_HEIGHT);
  useLayoutEffect(() => {
    const content = document.querySelector('main');
    if (!content) return;
    const measure = () => setTop(Math.round(content.getBoundingClientRect().top));
    measure();
    const sizes = new ResizeObserver(measure);
    sizes.observe(content);
    return () => sizes.disconnect();
  }, []);
  return top;
}
