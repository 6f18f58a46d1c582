/** What lies above the page, the newest last: keys belong to the newest. */
const stack: HTMLElement[] = [];
const listeners = new Set<() => void>();

const tell = (): void => listeners.forEach((listener) => void listener());

/** Answers the function that takes the layer away again. */
export function openLayer(element: HTMLElement): () => void {
  stack.push(element);
  tell();
  return () => {
    stack.splice(stack.lastIndexOf(element), 1);
    tell();
  };
}

export const isNewestLayer = (element: HTMLElement): boolean => stack.at(-1) === element;

export const newestDialog = (): HTMLDialogElement | null =>
  stack.findLast((element) => element instanceof HTMLDialogElement) ?? null;

export function onLayersChanged(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
