/*
 * Checks that the advice beside a game's release notes follows the mod that is installed. The test
 * installs the mod, publishes a newer one, follows the reader to the game's page, updates there
 * and asks the reader again.
 */
import { expect, test } from 'vitest';
import { SEEDED_LOGIN } from '#local-service/index.ts';
// Before anything that starts the application.
import '../harness/windows-app.ts';
import { CONTEXT, newsPage } from '../harness/news-page.ts';
import { openSetupDesk } from '../harness/setup-desk.ts';

const ISLES = 'game-skyward-isles';

test('the reader asks for an update as long as the game’s page does', async () => {
  const { screen, control, operationsOf, press, checklistShows, dialogShows, dialogCloses } =
    await openSetupDesk(ISLES);
  const news = newsPage(screen);
  async function readerSays(answer: string): Promise<void> {
    await news.open();
    await news.read('v2.4.1');
    await news.shows(CONTEXT, answer);
  }
  expect(await operationsOf(ISLES).install()).toMatchObject({ ok: true });
  // A pending gift notice could greet the streamer on the game's page and get in the way of the
  // checklist.
  control.edit(SEEDED_LOGIN.email, (account) => {
    account.giftNotices = [];
  });
  control.publish(ISLES, { modVersion: '2.5.0' });
  await screen.page.reload();
  await readerSays('Yes: update the mod');

  await news.click(`${CONTEXT} ::-p-text(Open game page)`);
  await checklistShows('Update available');
  await press('Update mod');
  await dialogShows('v2.5.0');
  // The first press opened the dialog; this one confirms the update inside it.
  await press('Update mod');
  await press('Done');
  await dialogCloses();
  await readerSays("No, you're all set");
});
