import { api } from './api.ts';

/** Puts a text on the clipboard; answers whether it is there. */
export async function copyText(text: string): Promise<boolean> {
  try {
    if ((await api.copyText(text)).ok) return true;
  } catch {
    // The page may copy as well.
  }
  return navigator.clipboard.writeText(text).then(
    () => true,
    () => false,
  );
}
