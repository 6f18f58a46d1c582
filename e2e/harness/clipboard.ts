/*
 * Reads the clipboard by pasting into a temporary textarea, which is removed afterwards.
 */
import type { Screen } from './app.ts';

/** What a paste gives. */
export async function clipboard({ page }: Screen): Promise<string> {
  const field = await page.evaluateHandle(() => {
    const area = document.createElement('textarea');
    // An open modal dialog makes the rest of the page inert, so a field outside it could not take
    // focus.
    (document.querySelector('dialog[open]') ?? document.body).appendChild(area).focus();
    return area;
  });
  await page.keyboard.press('v', { commands: ['paste'] });
  return field.evaluate((area) => {
    area.remove();
    return area.value;
  });
}
