/*
 * Follows one text field from the typing to the stored account, through everything that can come
 * between the two. The page's status tells what the person sees, and the service's own data tells
 * what was really saved. Each step types a new name, so a stored name shows which edit got
 * through.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { until } from '../harness/app.ts';
import { openKitSection } from '../harness/kit-page.ts';
import { liveDesk } from '../harness/signed-in-app.ts';

const WRITE = 'PATCH /api/webhook-mappings/*';

test('an edit survives a slow service, a refusal, leaving the page, a reload and the end', async () => {
  const { screen, control, quit } = await liveDesk();
  const { page } = screen;
  await openKitSection(screen, 'saving');
  // Borrows the editing call to read: the callback changes nothing and runs before the call
  // returns.
  const storedName = () => {
    let name: string | null | undefined;
    control.edit(SEEDED_LOGIN.email, ({ webhooks }) => {
      name = webhooks[0]?.name;
    });
    return name;
  };
  const status = () => page.$eval('[data-status]', (element) => element.getAttribute('data-status'));
  const writes = () => control.requests.filter(({ method }) => method === 'PATCH').length;
  const rename = (name: string) => page.locator('::-p-aria(Name of the first webhook)').fill(name);

  control.fault(WRITE, { delayMs: 1500, times: 1 });
  await rename('Slow');
  // Types again only once the slow write is on its way, so that the two overlap. The late answer
  // to "Slow" must not undo "Newer".
  await until('the first write', () => writes() === 1);
  await rename('Newer');
  await expect.poll(status, { timeout: 20_000 }).toBe('saved');
  expect(storedName()).toBe('Newer');

  // This fault lasts until it is lifted, so saving again on leaving or coming back can't succeed
  // by chance.
  const lift = control.fault(WRITE, { code: 'DB_ERROR', status: 500 });
  await rename('Refused');
  await screen.press('Leave the page');
  await page.waitForSelector('[data-sonner-toast]');
  await screen.press('Come back');
  await expect.poll(status, { timeout: 20_000 }).toBe('error');
  lift();
  await page.click('[data-status] button');
  await expect.poll(status, { timeout: 20_000 }).toBe('saved');
  expect(storedName()).toBe('Refused');

  await rename('Reloaded');
  // Reloads at once, without waiting for 'saved'.
  await page.reload();
  await until('the last edit', () => storedName() === 'Reloaded');

  await openKitSection(screen, 'saving');
  await rename('Ended');
  await quit();
  // Checked without polling: the write must have arrived by the time the app has quit.
  expect(storedName()).toBe('Ended');
});
