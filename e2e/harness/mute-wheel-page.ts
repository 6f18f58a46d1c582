import type { Screen } from './app.ts';

/** The preview's stage in the window, and the only one on a stream page. */
export const STAGE = '[data-motion="running"]';

export async function openMuteWheel(screen: Screen, size = { width: 1100, height: 720 }): Promise<void> {
  await screen.page.setViewport(size);
  await screen.press('Open Mute Wheel');
  await screen.sees('Recommended size');
}

export const reachesPhase = ({ page }: Screen, phase: string) =>
  page.waitForSelector(`${STAGE}[data-phase="${phase}"]`);

/** The words of the spinner or of the time box. */
export const layerText = ({ page }: Screen, layer: 'spin' | 'timer'): Promise<string> =>
  page.$eval(`${STAGE} [data-layer="${layer}"]`, (element) => element.textContent);

/** The seconds of the first "m:ss" in a text. */
export function secondsIn(text: string): number {
  const [, minutes, seconds] = /(\d+):(\d\d)/.exec(text) ?? [];
  return Number(minutes) * 60 + Number(seconds);
}

/** Waits for the landing, and resolves to the result as viewers read it. */
export async function landsOn({ page }: Screen): Promise<string | null | undefined> {
  const result = await page.waitForSelector(`${STAGE}[data-phase="reveal"] [data-result]`);
  return result?.evaluate((element) => element.getAttribute('data-result'));
}

/** The text of every toast that appears from now on, also of those that have gone again. */
export async function recordToasts({ page }: Screen): Promise<() => Promise<string[]>> {
  const seen = await page.evaluateHandle(() => {
    const toasts = new Set<Element>();
    new MutationObserver(() => {
      for (const toast of document.querySelectorAll('[data-sonner-toast]')) toasts.add(toast);
    }).observe(document.body, { childList: true, subtree: true });
    return toasts;
  });
  return () => seen.evaluate((toasts) => [...toasts].map((toast) => toast.textContent));
}
