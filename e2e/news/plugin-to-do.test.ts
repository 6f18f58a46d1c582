/*
 * Checks that the reader's advice follows the version of an installed Minecraft plugin. The test
 * sets up the plugin, publishes 1.7.0, updates from the game's page and reads the advice again.
 */
import { test } from 'vitest';
import { BLOCKFOLK, openMinecraftDesk } from '../harness/minecraft-desk.ts';
import { CONTEXT, newsPage } from '../harness/news-page.ts';

test('the reader asks for an update of an older Minecraft plugin', async () => {
  const desk = await openMinecraftDesk();
  const screen = desk.screen();
  const news = newsPage(screen);
  async function readerSays(answer: string): Promise<void> {
    await news.open();
    await news.read('blockfolk');
    await news.shows(CONTEXT, answer);
  }
  await desk.setUp(BLOCKFOLK);
  desk.control.publish(BLOCKFOLK, { modVersion: '1.7.0' });
  await screen.page.reload();
  await readerSays('Yes: update the mod Mod v1.6.0 is installed and v1.7.0 is out.');

  await news.click(`${CONTEXT} ::-p-text(Open game page)`);
  await screen.press('Update plugin to v1.7.0');
  // The reader is opened again only after the new version is stored, or it could still give the
  // old answer.
  await desk.untilState(BLOCKFOLK, 'the new plugin', ({ config }) => config?.pluginVersion === '1.7.0');
  await readerSays("No, you're all set");
});
