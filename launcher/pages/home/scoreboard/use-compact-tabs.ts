import { useLayoutEffect, useState } from 'react';
import { useBoxSize } from '#scenes/common/use-box-size.ts';

/** The crown and the two gaps. */
const FIXED_WIDTH = 15 + 8 + 12;

/**
 * Marks the header `data-compact` while its title and its tabs' words don't fit side by side. `texts` changes whenever
 * one of them does.
 */
export function useCompactTabs(texts: string) {
  const [header, setHeader] = useState<HTMLElement | null>(null);
  const { width } = useBoxSize(header);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other texts need measuring.
  useLayoutEffect(() => {
    if (!header || !width) return;
    const measure = () => {
      header.removeAttribute('data-compact');
      const parts = [...header.querySelectorAll('h2, [role="tablist"]')];
      header.toggleAttribute(
        'data-compact',
        parts.reduce((sum, part) => sum + part.scrollWidth, FIXED_WIDTH) > width,
      );
    };
    measure();
    void document.fonts?.ready.then(measure);
  }, [header, width, texts]);
  return setHeader;
}
