/** The open layers, topmost last. Only the topmost handles keys. */
const stack: HTMLElement[] = [];
const listeners = new Set<() => void>();

function tell(): void {
  // For style sheets. A `:has()` would have them all computed anew with each element that comes or goes.
  document.documentElement.toggleAttribute('data-layers', hasOpenLayer());
  for (const listener of listeners) listener();
}

/** Returns the function that removes the layer. */
export function openLayer(element: HTMLElement): () => void {
  stack.push(element);
  tell();
  return () => {
    stack.splice(stack.lastIndexOf(element), 1);
    tell();
  };
}

export const hasOpenLayer = (): boolean => stack.length > 0;

export const isNewestLayer = (element: HTMLElement): boolean => stack.at(-1) === element;

export const newestDialog = (): HTMLDialogElement | null =>
  stack.findLast((element) => element instanceof HTMLDialogElement) ?? null;

export function onLayersChanged(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
