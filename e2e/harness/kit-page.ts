import type { Screen } from './app.ts';

/** Opens a section of the kit's page in the window. Signed in, it shows the service's real records. */
export async function openKitSection({ page }: Screen, section: string): Promise<void> {
  await page.evaluate((name) => history.replaceState(null, '', `#kit/${name}`), section);
  await page.reload();
  await page.waitForSelector('[role=tabpanel] > *');
}
