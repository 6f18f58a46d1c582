/** The elements that the fitting measures or writes. Count slots get no children from React. */
type Mark =
  | 'month'
  | 'earlier'
  | 'card'
  | 'art'
  | 'entries'
  | 'notes'
  | 'count'
  | 'post-text'
  | 'timeline'
  | 'timeline-count'
  | 'game-list'
  | 'on-board'
  | 'gap'
  | 'history'
  | 'release'
  | 'next'
  | 'posters'
  | 'poster'
  | 'more-posters';

/** For a view: `<ol {...mark('timeline')}>`. */
export const mark = (name: Mark) => ({ 'data-fit': name });

export const find = (root: Element, name: Mark) => root.querySelector<HTMLElement>(`[data-fit="${name}"]`);
export const findAll = (root: Element, name: Mark) => [
  ...root.querySelectorAll<HTMLElement>(`[data-fit="${name}"]`),
];

/** No window has room for more rows in one list. The rest isn't rendered, but counted in `data-total`. */
export const MOST_ROWS = 24;
