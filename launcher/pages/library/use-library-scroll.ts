import { useLayoutEffect, useRef, useState } from 'react';
import { useReducedMotion } from '#scenes/common/use-media-query.ts';

const BELOW_TOOLBAR = 12;

/** Moves the shell's scroller. The refs belong on the sticky toolbar and on the section of all games. */
export function useLibraryScroll() {
  const toolbar = useRef<HTMLDivElement>(null);
  const allGames = useRef<HTMLElement>(null);
  const behavior = useReducedMotion() ? 'instant' : 'smooth';
  const [isJumping, setIsJumping] = useState(false);

  // After the render that brings the section back, or gives it its new height.
  useLayoutEffect(() => {
    if (!isJumping) return;
    setIsJumping(false);
    const section = allGames.current;
    if (!section) return;
    section.style.scrollMarginTop = `${(toolbar.current?.offsetHeight ?? 0) + BELOW_TOOLBAR}px`;
    section.scrollIntoView({ behavior, block: 'start' });
  }, [isJumping, behavior]);

  return {
    toolbar,
    allGames,
    toTop: () => toolbar.current?.closest('main')?.scrollTo({ top: 0, behavior }),
    // Typing ends a smooth scroll, because the browser then brings the field into view.
    jumpToTop: () => toolbar.current?.closest('main')?.scrollTo({ top: 0, behavior: 'instant' }),
    toAllGames: () => setIsJumping(true),
  };
}
