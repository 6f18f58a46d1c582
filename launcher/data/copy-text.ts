import { api } from './api.ts';

/** Resolves to whether the text reached the clipboard. */
export async function copyText(text: string): Promise<boolean> {
  try {
    if ((await api.copyText(text)).ok) return true;
  } catch {
    // Fall back to the browser's clipboard.
  }
  return navigator.clipboard.writeText(text).then(
    () => true,
    () => false,
  );
}
