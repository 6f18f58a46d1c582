import type { StoredAccount } from '#local-service/accounts.ts';
import { SEEDED_LOGIN } from '#local-service/index.ts';
import { until } from './app.ts';
import { heardSounds } from './heard-sounds.ts';
import { liveDesk } from './signed-in-app.ts';
import { storedAccount } from './stored-account.ts';

/** The seeded streamer, changed by `edit`, on the page of sounds and scares. */
export async function soundsDesk(edit: (account: StoredAccount) => void = () => {}) {
  const desk = await liveDesk({
    prepare: ({ control }) =>
      control.edit(SEEDED_LOGIN.email, (account) => {
        account.giftNotices = [];
        edit(account);
      }),
  });
  const { screen, control } = desk;
  const { page } = screen;
  await page.setViewport({ width: 1536, height: 960 });
  const heard = await heardSounds(page);
  await page.locator('nav ::-p-text(Darade & Vodire)').click();
  await screen.sees('Your sounds');

  return {
    ...desk,
    page,
    heard,
    /** Waits until the element stands still and is enabled. */
    click: (selector: string) => page.locator(selector).click(),
    /** Presses the open dialog's last button by key, since a toast may lie over it. */
    async confirm(): Promise<void> {
      const button = await page.waitForSelector('dialog[open] footer button:last-child:enabled');
      await button?.press('Enter');
    },
    closed: () => until('the dialog to close', async () => !(await page.$('dialog[open]'))),
    stored: () => storedAccount(control),
  };
}
