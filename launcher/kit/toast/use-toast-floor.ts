import { useLayoutEffect } from 'react';

/** For a page with controls in the toasts' corner: while it is mounted, they stay this many pixels above the window's bottom. */
export function useToastFloor(pixels: number): void {
  useLayoutEffect(() => {
    const { style } = document.documentElement;
    style.setProperty('--toast-floor', `${pixels}px`);
    return () => void style.removeProperty('--toast-floor');
  }, [pixels]);
}
