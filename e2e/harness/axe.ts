import axe from 'axe-core';
import type { Page } from 'puppeteer-core';

/** What axe-core finds critical or serious on the page as it is now: one line for each element. */
export async function axeFindings(page: Page): Promise<string[]> {
  await page.evaluate(axe.source);
  const violations = await page.evaluate(async () => {
    // Contrast is measured wrongly in the middle of a fade.
    const ending = document
      .getAnimations()
      .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity);
    for (const animation of ending) animation.finish();
    const rules = { 'label-content-name-mismatch': { enabled: true } };
    const inPage: typeof axe = Reflect.get(window, 'axe');
    return (await inPage.run({ rules, resultTypes: ['violations'] })).violations;
  });
  return violations
    .filter(({ impact }) => impact === 'critical' || impact === 'serious')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html.slice(0, 160)}`));
}
