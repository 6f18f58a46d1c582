import { useLayoutEffect } from 'react';
import './scroll-cut.css';

/** Fades a scroll box at the edges where it cuts content off: its `data-cut` is "t", "b" or "tb". */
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
