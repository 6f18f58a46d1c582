import type { StoredAccount } from '#local-service/accounts.ts';
import type { Fault } from '#local-service/faults.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import type { AppOptions, Screen } from './app.ts';
import { liveDesk } from './signed-in-app.ts';

/** Opens a page of the account menu. */
export async function openAccountPage({ page }: Screen, name: 'Settings' | 'Help & support'): Promise<void> {
  await page.locator('header button[aria-label^="Account"]').click();
  await page.locator(`[role=menu] ::-p-text(${name})`).click();
  await page.waitForSelector(`h1::-p-text(${name})`);
}

/** The seeded streamer, changed by `edit`, in a window large enough for every part of these pages. */
export async function accountDesk(
  edit: (account: StoredAccount) => void = () => {},
  env?: AppOptions['env'],
) {
  const desk = await liveDesk({
    env,
    prepare({ control }) {
      control.banner(null);
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.giftNotices = [];
        edit(account);
      });
    },
  });
  const { page } = desk.screen;
  await page.setViewport({ width: 1920, height: 1080 });
  return {
    ...desk,
    page,
    open: (name: Parameters<typeof openAccountPage>[1]) => openAccountPage(desk.screen, name),
    goHome: () => page.locator('nav ::-p-text(Play)').click(),
    /** Waits until the element stands still and is enabled. */
    click: (selector: string) => page.locator(selector).click(),
    textOf: (selector: string) =>
      page.$eval(selector, (found) => (found as HTMLElement).innerText).catch(() => ''),
    typedIn: (selector: string) => page.$eval(selector, (found) => (found as HTMLInputElement).value),
    /** Holds the route's next request back, until the returned function is called. */
    hold(route: string, fault?: Fault): () => void {
      let release = () => {};
      const heldBy = new Promise<void>((resolve) => {
        release = resolve;
      });
      desk.control.fault(route, { ...fault, heldBy, times: 1 });
      return release;
    },
    /** What the service was sent on this route, such as "POST /api/tickets". */
    sent: (route: string) =>
      desk.control.requests
        .filter(({ method, path }) => `${method} ${path}` === route)
        .map(({ body }) => body),
  };
}
