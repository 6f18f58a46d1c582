/*
 * Builds the files inside the page and dispatches the drag events on the drop zone itself.
 */
import type { Screen } from './app.ts';

/** Drops files on the first zone that matches. */
export const dropFiles = (
  { page }: Screen,
  files: Record<string, Uint8Array>,
  zone = '[data-file-drop]',
): Promise<void> =>
  page.$eval(
    zone,
    (element, dropped) => {
      const dataTransfer = new DataTransfer();
      // The bytes arrive as plain number arrays, because arguments to the page are serialized, and
      // become a Uint8Array again here.
      for (const { name, bytes } of dropped) dataTransfer.items.add(new File([new Uint8Array(bytes)], name));
      for (const type of ['dragenter', 'drop']) {
        element.dispatchEvent(new DragEvent(type, { dataTransfer, bubbles: true, cancelable: true }));
      }
    },
    Object.entries(files).map(([name, bytes]) => ({ name, bytes: [...bytes] })),
  );
