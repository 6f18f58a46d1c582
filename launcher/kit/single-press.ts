import type { MouseEvent } from 'react';

/** A click handler that ignores the second press of a double-click, which would do the next thing under the same name. */
export const singlePress = (run: () => void) => (event: MouseEvent) => {
  if (event.detail < 2) run();
};

/** The same for a button that is pressed again and again: of quick clicks in a row, only the second is dropped. */
export const repeatedPress = (run: () => void) => (event: MouseEvent) => {
  if (event.detail !== 2) run();
};
