import { useEffect, useState } from 'react';
import { isTextField } from '#launcher/kit/layers/focus.ts';
import { shownPage } from '#launcher/kit/lists/pager.tsx';
import { useFitted } from '../fit/use-fitted.ts';
import { usePageKeys } from '../parts/use-page-keys.ts';

const ARROWS: Partial<Record<string, number>> = { ArrowLeft: -1, ArrowRight: 1 };
/** `scrollWidth` is rounded up. */
const ROUNDING = 2;

/** Pages a box whose columns run on to the right. Give the box the returned `ref`. */
export function usePages() {
  const [wanted, setPage] = useState(0);
  const [pages, setPages] = useState(1);
  const [step, setStep] = useState(0);
  const { ref, element, refit } = useFitted((box) => {
    const gap = Number.parseFloat(getComputedStyle(box).columnGap) || 0;
    const distance = Math.round((box.getBoundingClientRect().width + gap) * 100) / 100;
    setStep(distance);
    setPages(box.clientWidth ? Math.max(1, Math.ceil((box.scrollWidth + gap - ROUNDING) / distance)) : 1);
  });
  // The Markdown arrives after the first measurement.
  useEffect(() => {
    if (!element) return;
    const content = new MutationObserver(refit);
    content.observe(element, { childList: true, subtree: true });
    return () => content.disconnect();
  }, [element, refit]);

  const page = shownPage(wanted, pages);
  usePageKeys((event) => {
    const direction = ARROWS[event.key];
    if (direction && !isTextField(event.target)) setPage(shownPage(page + direction, pages));
  });

  return {
    ref,
    page,
    pages: element ? pages : 1,
    offset: page * step,
    setPage,
    /** Turns to the page of a link that was reached by keyboard. */
    reveal(inner: Element): void {
      const left = inner.getBoundingClientRect().left - (element?.getBoundingClientRect().left ?? 0);
      setPage(Math.floor((left + ROUNDING) / step));
    },
  };
}
