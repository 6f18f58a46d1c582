import type { MouseEvent } from 'react';

/** A click handler that ignores the second press of a double-click, which would undo the first or hit what came up in its place. */
export const singlePress = (run: () => void) => (event: MouseEvent) => {
  if (event.detail < 2) run();
};
