import { useLayoutEffect } from 'react';

/** Keeps `data-cut` on a scroll box: "t", "b" or "tb" for the edges at which content is cut off. */
export function useScrollCut(box: HTMLElement | null): void {
  useLayoutEffect(() => {
    if (!box) return;
    const mark = () => {
      const { scrollTop, scrollHeight, clientHeight } = box;
      const cut = (scrollTop > 1 ? 't' : '') + (scrollTop + clientHeight < scrollHeight - 1 ? 'b' : '');
      if (cut) box.dataset.cut = cut;
      else delete box.dataset.cut;
    };
    const resizes = new ResizeObserver(mark);
    const changes = new MutationObserver(mark);
    resizes.observe(box);
    changes.observe(box, { childList: true, subtree: true, attributeFilter: ['hidden', 'class'] });
    box.addEventListener('scroll', mark, { passive: true });
    return () => {
      resizes.disconnect();
      changes.disconnect();
      box.removeEventListener('scroll', mark);
    };
  }, [box]);
}
