/** As a `ref`: what appears in a box that scrolls would otherwise go unseen. */
export const reveal = (element: HTMLElement | null): void =>
  void element?.scrollIntoView({ block: 'nearest' });
