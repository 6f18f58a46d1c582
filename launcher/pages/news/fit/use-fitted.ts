import { useEffect, useLayoutEffect, useState } from 'react';
import { useStableCallback } from '#launcher/kit/use-stable-callback.ts';

/**
 * Runs `pass` after every render, when the element changes size and when a font has loaded. Give the element the returned `ref`.
 * A pass may only store what has changed, or the renders never end.
 */
export function useFitted(pass: (element: HTMLElement) => void) {
  const [element, setElement] = useState<HTMLElement | null>(null);
  const refit = useStableCallback(() => {
    if (element) pass(element);
  });
  useLayoutEffect(() => {
    if (element) pass(element);
  });
  useEffect(() => {
    if (!element) return;
    const sizes = new ResizeObserver(refit);
    sizes.observe(element);
    document.fonts.addEventListener('loadingdone', refit);
    return () => {
      sizes.disconnect();
      document.fonts.removeEventListener('loadingdone', refit);
    };
  }, [element, refit]);
  return { ref: setElement, element, refit };
}
